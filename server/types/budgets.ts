import { date, day, defineType, files, input, money, ofProject, refuse, remark } from '../define'

const budget = (kind: string, name: string, amounts: readonly string[]) =>
  defineType({
    marking: `${kind}_budget`,
    name,
    api: `/project/budget/${kind}`,
    approval: true,
    form: [
      ofProject,
      input('budget_title', '预算标题', { required: true }),
      money('budget_money', '总金额(元)', { required: true, positive: true }),
      date('compile_time', '编制日期', { required: true }),
      remark(),
      files(),
    ],
    /** Forms only offer projects without a budget, but two drafts for the same project can both be submitted. */
    limits: ({ project_id }, call) => {
      const [known] = call.all(`${kind}_budget`, { project_id, approve_status: 99 })
      if (known) refuse(`该项目已有${name}「${known.budget_title}」`)
    },
    seeds: ['临江新城三期安置房', '云溪区第二实验小学', '云溪河防洪堤加固'].map((project_id, index) => ({
      project_id,
      budget_title: `${project_id}${name}`,
      budget_money: amounts[index],
      compile_time: day([-250, -215, -9][index]),
      creator: ['高伟', '梁晨', '欧阳振华'][index],
      approve_status: index === 2 ? 1 : 99,
    })),
  })

export default [
  budget('income', '收入预算', ['186500000.00', '72300000.00', '27820000.00']),
  budget('direct', '直接预算', ['148200000.00', '58600000.00', '22100000.00']),
  budget('indirect', '间接预算', ['11900000.00', '4850000.00', '1750000.00']),
]

import { type Call, type Data, date, day, defineType, files, input, pick, remark, select } from '../define'

const failed = (item: readonly Data[]) => item.filter(({ inspect_result }) => Number(inspect_result) === 0)

const checked = (check_name: string, inspect_result: 0 | 1, remark = '') => ({
  check_name,
  inspect_result,
  remark,
  attachment_id: '',
})

/** An inspection of a building site. The items that failed go into a rectification notice. */
const inspection = (kind: 'quality' | 'safety', name: string, seeds: readonly Data[]) =>
  defineType({
    marking: `${kind}_inspect`,
    name,
    api: `/project/${kind}/inspect`,
    approval: true,
    form: [
      input('inspect_name', '巡检名称', { required: true }),
      pick('project_id', '检查项目', 'project_list', { required: true }),
      select(
        'inspect_type',
        '巡检类型',
        { 1: '日常巡检', 2: '月度巡检', 3: '季度巡检' },
        { required: true, value: '1' },
      ),
      pick('inspect_man', '巡检人', 'admin_user', { required: true }),
      date('inspect_time', '巡检日期', { required: true }),
      remark(),
      files(),
    ],
    lines: { item: [files()] },
    derived: {
      standard_num: ({ item }) => item.length - failed(item).length,
      not_standard_num: ({ item }) => failed(item).length,
      inspect_status: ({ id, item }, call: Call) => {
        if (!failed(item).length) return 1
        return call.all(`${kind}_rectify`, { quality_safety_id: id }).length ? 3 : 2
      },
    },
    seeds,
  })

export default [
  inspection('quality', '质量巡检', [
    {
      inspect_name: '三期安置房主体结构质量巡检',
      project_id: '临江新城三期安置房',
      inspect_type: 2,
      inspect_man: '董洁',
      inspect_time: day(-16),
      item: [
        checked('钢筋间距与保护层厚度', 1),
        checked('模板垂直度', 0, '3#楼6层东侧墙模偏差12mm'),
        checked('混凝土外观', 1),
      ],
    },
    {
      inspect_name: '第二实验小学砌体日常巡检',
      project_id: '云溪区第二实验小学',
      inspect_type: 1,
      inspect_man: '董洁',
      inspect_time: day(-9),
      creator: '梁晨',
      item: [checked('灰缝饱满度', 1), checked('构造柱马牙槎', 1)],
    },
    {
      inspect_name: '防洪堤护坡面板日常巡检',
      project_id: '云溪河防洪堤加固',
      inspect_type: 1,
      inspect_man: '董洁',
      inspect_time: day(-2),
      approve_status: 1,
      item: [checked('伸缩缝填料', 1), checked('面板平整度', 0, 'K0+800处高差8mm')],
    },
  ]),
  inspection('safety', '安全巡检', [
    {
      inspect_name: '三期安置房高处作业安全巡检',
      project_id: '临江新城三期安置房',
      inspect_type: 1,
      inspect_man: '冯刚',
      inspect_time: day(-5),
      item: [
        checked('临边洞口防护', 0, '2#楼电梯井口防护门缺失'),
        checked('安全帽、安全带佩戴', 1),
        checked('脚手架连墙件', 1),
      ],
    },
    {
      inspect_name: '防洪堤临水作业安全巡检',
      project_id: '云溪河防洪堤加固',
      inspect_type: 1,
      inspect_man: '冯刚',
      inspect_time: day(-2),
      approve_status: 1,
      item: [checked('救生衣、救生圈配备', 1), checked('临水护栏', 1)],
    },
    {
      inspect_name: '第二实验小学塔吊月度巡检',
      project_id: '云溪区第二实验小学',
      inspect_type: 2,
      inspect_man: '冯刚',
      inspect_time: day(-1),
      approve_status: 0,
      item: [checked('吊钩防脱装置', 1), checked('力矩限制器', 1)],
    },
  ]),
]

import { type Columns, defineReport } from '@/records/defineReport'
import type { OwnFields } from '@/records/fields'
import type { AnyRecord } from '@/records/record'
import { firm_id } from './company'

interface Lines {
  title: string
  /** The label of the document's theme in the search. Default: 主题. */
  theme?: string
  /** The search fields for projects. Default: the project of the document. */
  projects?: OwnFields<AnyRecord>
  /** The columns for the document, the theme first. `line` has those for the line itself. */
  document: Columns<AnyRecord>
  line: Columns<AnyRecord>
}

const ownProject = { project_id: { title: '项目名称', from: 'project' } } as const

/** A report that lists the lines of one type of material document, across all projects. */
export const materialReport = (
  kind: string,
  { title, theme = '主题', projects = ownProject, document, line }: Lines,
) =>
  defineReport({
    title,
    url: `/project/material/report/${kind}`,
    search: {
      theme: { title: theme },
      ...projects,
      material_id: { title: '材料名称', from: 'material' },
      firm_id,
    },
    columns: {
      ...document,
      材料名称: 'name',
      材料编号: 'number',
      材料类型: 'type_name',
      规格型号: 'spec',
      单位: 'unit',
      ...line,
      备注: 'remark',
    },
    total: Object.keys(document)[0] ?? true,
    paged: true,
  })

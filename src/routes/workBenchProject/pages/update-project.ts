import { projectStatusOptions, riskGradeOptions } from '@/utils/labels'
import { defineRevision } from '../../revisions'
import project from './project'

export default defineRevision(project, {
  marking: 'project_update',
  approval: '项目修订',
  right: 'projectManagement/projectList/update',
  form: 'workBenchProject/pages/update-project/form',
  of: 'project_id',
  deletes: 'any',
  fields: {
    ...project.family.fields,
    project_status: { options: projectStatusOptions, fixed: true },
    risk_grade: { options: riskGradeOptions, fixed: true },
  },
})

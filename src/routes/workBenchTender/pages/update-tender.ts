import { defineRevision } from '../../revisions'
import tenderProject from './tenderProject'

export default defineRevision(tenderProject, {
  marking: 'tender_update',
  approval: '投标修订',
  right: 'tender/project/update',
  form: 'workBenchTender/pages/update-tender/form',
  of: 'tender_id',
  fields: tenderProject.family.fields ?? {},
  approvalOf: 'tender_project',
})

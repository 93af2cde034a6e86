/** What certificates and their holders are looked for by. */
export const blankConditions = () => ({
  filter_list: [{ type_id: '', specialty: '' }],
  /** 1: all types and specialties have to be met at once. */
  filter_type: 0,
  on_job_status: 0,
  use_status: '',
  education: 0,
  is_social_security: '',
})
export type Conditions = ReturnType<typeof blankConditions>

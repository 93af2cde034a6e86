/** An empty search for certificates and their holders. */
export const blankConditions = () => ({
  filter_list: [{ type_id: '', specialty: '' }],
  /** 1: all rows of `filter_list` have to match, 0: any of them. */
  filter_type: 0,
  on_job_status: 0,
  use_status: '',
  education: 0,
  is_social_security: '',
})
export type Conditions = ReturnType<typeof blankConditions>

/** A step's name is also its fragment in the address, the key of its crumb and the id of its card. */
export type StepName =
  | 'zip'
  | 'vehicle'
  | 'services'
  | 'add_ons'
  | 'location'
  | 'schedule'
  | 'payment'
  | 'create_account'
  | 'confirm'
  | 'approval';

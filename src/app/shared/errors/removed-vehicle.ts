/** The messages for somebody whose page still shows vehicles that have been removed since. */
export const removedVehicle = {
  one: 'This vehicle has been removed since you opened this page.',
  some: 'One or more of your vehicles has been removed since you opened this page. Please check your selection and try again.',
} as const;

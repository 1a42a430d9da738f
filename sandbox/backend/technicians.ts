import type { Operations } from './operation.ts';
import { done, forClient, refused } from './operation.ts';
import { ratings, technicians as all } from './seeds/technicians.ts';

interface Wanted {
  readonly providerId: number;
}

export const technicians: Operations = {
  '/provider/getprovider': forClient(({ providerId }: Wanted) => {
    const provider = all.find((one) => one.providerId === providerId);
    return provider ? done({ provider }) : refused('INVALID_VALUE', 'There is no such technician.');
  }),
  '/provider/getproviderratings': forClient(({ providerId }: Wanted) =>
    done({ ratings: ratings().filter((one) => one.providerId === providerId) }),
  ),
  '/provider/providerapplication': forClient(() => done()),
};

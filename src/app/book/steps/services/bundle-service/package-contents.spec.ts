/*
 * Checks the conversion with one service that can be done, one that can't, and two unsupported
 * products, then with empty lists.
 */
import { packageContents } from './package-contents';

it('turns a package into the form in which the backend books it', () => {
  const contents = packageContents({
    bundledProducts: [
      {
        bundledService: { id: 7, code: 71, name: 'oil', price: 98 },
        name: 'Replace oil',
        serviceCode: 530,
        required: true,
        oemRecommended: true,
      },
      { bundledService: { code: 72, vidadiCantDo: true }, name: 'Align wheels', serviceCode: 530 },
    ],
    unsupportedProducts: [
      { name: 'Alignment', productId: 1, serviceCode: 530 },
      { name: 'Fluid', productId: 2, serviceCode: 530 },
    ],
  });

  const [oil, alignment] = contents.bundledServices ?? [];
  // The id 7 is gone, the product's name replaces 'oil', and serviceCode is the service's own 71,
  // while the package's 530 moves to bundleServiceCode.
  expect(oil).toEqual({
    code: 71,
    serviceCode: 71,
    price: 98,
    name: 'Replace oil',
    status: 0,
    selected: true,
    required: true,
    oemRecommended: true,
    bundleServiceCode: 530,
  });
  // The key has to be absent, not just false.
  expect(alignment).not.toHaveProperty('selected');
  expect(contents.unsupportedProductNotes).toBe(
    '\nUnsupported product: Alignment -- productId: 1 -- bundleId: 530' +
      '\nUnsupported product: Fluid -- productId: 2 -- bundleId: 530',
  );
  // Joining no notes gives an empty string, which is falsy, so the key is left out.
  expect(packageContents({ bundledProducts: [], unsupportedProducts: [] })).not.toHaveProperty(
    'unsupportedProductNotes',
  );
});

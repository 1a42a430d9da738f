/*
 * Tests the sandbox gateway the way a page uses it: text goes into real inputs as DOM events, and
 * the results are read from signals, CSS classes and tokens. Each test starts with empty
 * containers and newly created fields, so no typed text carries over.
 */
import { CardFieldKey, CardFieldPlaces, CardFields } from './card-gateway';
import { SandboxCardGateway } from './sandbox-card-gateway';

const places: CardFieldPlaces = {
  number: { container: '#number', placeholder: 'Card Number' },
  expirationMonth: { container: '#month', placeholder: 'Exp. MM' },
  expirationYear: { container: '#year', placeholder: 'Exp. YYYY' },
  cvv: { container: '#cvv', placeholder: 'CVV' },
  postalCode: { container: '#zip', placeholder: 'Zip' },
};

/**
 * The number passes the check digit test (its sum is 30), and the year is always next year, so the
 * card does not expire with time.
 */
const visa = {
  number: '4111 1111 1111 1111',
  expirationMonth: '12',
  expirationYear: String(new Date().getFullYear() + 1),
  cvv: '123',
  postalCode: '98104',
};

describe('SandboxCardGateway', () => {
  let fields: CardFields;

  beforeEach(async () => {
    // The gateway waits for the response but never reads it, so resolving with nothing is enough.
    vi.stubGlobal('fetch', () => Promise.resolve());
    document.body.innerHTML = Object.values(places)
      .map(({ container }) => `<div id="${container.slice(1)}"></div>`)
      .join('');
    fields = await new SandboxCardGateway().createFields('token', places);
  });

  afterEach(() => vi.unstubAllGlobals());

  // Changes only the fields it is given; the others keep their text. The blur comes last because a
  // field is marked as invalid only when it is left.
  function type(card: Partial<Record<CardFieldKey, string>>): void {
    for (const [key, text] of Object.entries(card)) {
      const input = document.querySelector<HTMLInputElement>(
        `${places[key as CardFieldKey].container} input`,
      );
      if (!input) throw new Error(`no field for ${key}`);
      input.value = text;
      input.dispatchEvent(new Event('input'));
      input.dispatchEvent(new Event('blur'));
    }
  }

  it('turns a valid card into a nonce and marks its fields', async () => {
    // Without its code the card is incomplete; the second call adds just the code to what is
    // already there.
    type({ ...visa, cvv: '' });
    expect(fields.isValid()).toBe(false);
    type({ cvv: visa.cvv });
    expect(fields.isValid()).toBe(true);
    expect(document.querySelectorAll('.braintree-hosted-fields-valid')).toHaveLength(5);
    await expect(fields.tokenize()).resolves.toEqual({
      nonce: `visa-1111-12-${visa.expirationYear}`,
      last4: '1111',
      expMonth: '12',
      expYear: visa.expirationYear,
    });
  });

  // The keys are expected in the order of `places`. An entirely empty form is a case of its own,
  // with the reason "other" and no keys.
  it.each([
    ['nothing typed', {}, { reason: 'other', invalidFieldKeys: [] }],
    [
      'a wrong check digit',
      { ...visa, number: '4111111111111112' },
      { reason: 'invalid', invalidFieldKeys: ['number'] },
    ],
    [
      'an old card without its code',
      { ...visa, expirationYear: '2019', cvv: '' },
      { reason: 'invalid', invalidFieldKeys: ['expirationYear', 'cvv'] },
    ],
  ])('refuses %s', async (_, card, error) => {
    type(card);
    await expect(fields.tokenize()).rejects.toMatchObject(error);
  });

  it('makes new fields only after the old ones are removed', async () => {
    const gateway = new SandboxCardGateway();
    // The fields from `beforeEach` still occupy the containers, even though this is another
    // gateway object.
    await expect(gateway.createFields('token', places)).rejects.toMatchObject({ reason: 'fields' });
    await fields.remove();
    await expect(gateway.createFields('token', places)).resolves.toBeDefined();
  });
});

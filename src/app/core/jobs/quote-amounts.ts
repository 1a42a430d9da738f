import { amountFrom } from '../utilities/money';

const amounts: readonly string[] = [
  'amount',
  'credit',
  'discount',
  'fixedPrice',
  'labor',
  'parts',
  'price',
  'tax',
  'total',
];

/** Reads the amounts of a price, since some come as texts: "1,250.50". Those of its breakdown stay texts. */
export function withAmounts<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(withAmounts) as Value;
  if (typeof value !== 'object' || value === null) return value;
  const fields = Object.entries(value).map(([name, field]) => [name, readField(name, field)] as const);
  return Object.fromEntries(fields) as Value;
}

function readField(name: string, field: unknown): unknown {
  if (name === 'details') return field;
  if (typeof field !== 'string' || !amounts.includes(name)) return withAmounts(field);
  const amount = amountFrom(field);
  return Number.isNaN(amount) ? field : amount;
}

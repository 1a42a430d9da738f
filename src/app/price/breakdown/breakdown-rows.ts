/*
 * Turns the parts of a quote into lists of rows for the price breakdown. The functions leave their
 * arguments unchanged; those that write amounts get a Money function, so the currency is chosen by
 * the caller. Rows appear in the order in which a function lists them, and an optional row is
 * spread in as an array of one or no element, so missing data leaves no gap. withoutSalesTax and
 * extraRows work together: the sum computed by the first decides whether the second shows
 * anything.
 */
import { DEFAULT_PRODUCT_ID } from '../../core/constants/services';
import type { JobRequest } from '../../core/records/job';
import type {
  AmountText,
  ApprovedItem,
  QuoteApproval,
  QuoteDetails,
  QuotedService,
  QuotedWork,
  QuoteTransaction,
} from '../../core/records/quote';
import { isEmpty, isNotEmpty } from '../../core/utilities/emptiness';
import { amountFrom } from '../../core/utilities/money';
import { mileageText } from '../../shared/vehicle/vehicle-mileage';
import type { PriceRow } from './price-rows.component';

/** Writes an amount with the currency of its quote. */
export type Money = (amount: AmountText | number | undefined) => string;

/**
 * Both names are compared exactly, case included, with the names in the quote. A line that is
 * spelled differently is treated as an ordinary one.
 */
const FIXED_PRICE = 'Fixed Price';
const SALES_TAX = 'Sales Tax';

/**
 * A missing amount counts as zero, and so does '0.00', which becomes the number 0. Text that is
 * not a plain number becomes NaN, which is not 0, so it stays visible.
 */
const isZero = (amount?: AmountText | number) => isEmpty(amount) || Number(amount) === 0;

/** Removes the sales tax from the extras and their sum, since it has a row of its own among the totals. */
export function withoutSalesTax(transaction: QuoteTransaction): QuoteTransaction {
  const { txnDetails = [], miscTotal = '' } = transaction;
  const tax = txnDetails.find(({ name }) => name === SALES_TAX);
  // Without a tax line the caller gets the same object back, not a copy.
  if (!tax) return transaction;
  // With a sum of '12.50' and a tax of '2.50', the new sum is '10.00'. If the difference is NaN it
  // becomes '0.00', which is the very text that makes extraRows show nothing. The tax is removed
  // by identity, so just the first line of that name goes, in step with the one amount subtracted.
  const rest = amountFrom(miscTotal) - amountFrom(tax.total);
  return {
    ...transaction,
    txnDetails: txnDetails.filter((extra) => extra !== tax),
    miscTotal: (rest || 0).toFixed(2),
  };
}

// Rows about a transaction

export function hasFixedPrice({ svcDetails }: QuotedService): boolean {
  // Only the first line decides. A service without lines has no fixed price.
  return svcDetails?.[0]?.name === FIXED_PRICE;
}

/**
 * One piece of work can give several rows, hence flatMap: a fixed price is replaced by the lines
 * it consists of.
 */
export function serviceRows({ svcDetails = [], svcTotal }: QuotedService, money: Money): readonly PriceRow[] {
  return [
    ...svcDetails.flatMap((work) => workRows(work, money)),
    ...sumRow('Service total', svcTotal, money),
  ];
}

function workRows(work: QuotedWork, money: Money): readonly PriceRow[] {
  const { name = '', quality, type, quantity, productId, total, lineDetails = [] } = work;
  // The name and total of the fixed price itself get no row here. A line without an amount, or
  // with one of 0, keeps its label beside an empty value.
  if (name === FIXED_PRICE)
    return lineDetails.map((line) => ({
      label: line.name ?? '',
      value: isZero(line.total) ? '' : money(line.total),
    }));
  const label = [name, quality, type].filter(isNotEmpty).join(' - ');
  // The quantity is left out for parts and for the diagnostic product. Otherwise a label 'Oil'
  // with quantity 5 becomes 'Oil × 5', and the no-break space keeps the number on the same line as
  // the sign.
  const isCounted = isNotEmpty(quantity) && name !== 'Parts' && productId !== DEFAULT_PRODUCT_ID.DIAGNOSTIC;
  // A missing total skips money, which could otherwise write a currency symbol without a number.
  // The text '0.00' is truthy and is written.
  return [{ label: isCounted ? `${label} ×\u00a0${quantity}` : label, value: total && money(total) }];
}

export function extraRows(
  { txnDetails = [], miscTotal }: QuoteTransaction,
  money: Money,
): readonly PriceRow[] {
  // This compares text, so it matches the two decimals that withoutSalesTax writes. If the sum is
  // missing, the extras are still listed, just without a sum row.
  if (miscTotal === '0.00') return [];
  const extras = txnDetails
    .filter(({ total }) => !isZero(total))
    .map(({ name = '', description, hasDescription, total }) => ({
      label: hasDescription ? `${name} - ${description}` : name,
      value: money(total),
    }));
  return [...extras, ...sumRow('Extras total', miscTotal, money)];
}

export function paymentRows(
  { payments = [], payTotal }: QuoteTransaction,
  money: Money,
): readonly PriceRow[] {
  // Without payments the sum is left out too, even if the quote has one.
  if (payments.length === 0) return [];
  const rows = payments.map(({ description = '', total }) => ({ label: description, value: money(total) }));
  return [...rows, ...sumRow('Payments total', payTotal, money)];
}

/** Amounts of 0 are shown only when somebody else pays. */
export function totalRows(
  { subTotal, tax, txnTotal, hasAltPayer }: QuoteTransaction,
  money: Money,
): readonly PriceRow[] {
  // With another payer, '0.00' is shown and only missing amounts are dropped. Without one, both
  // are dropped.
  const isShown = (amount?: AmountText) => (hasAltPayer ? isNotEmpty(amount) : !isZero(amount));
  return [
    ...(isShown(subTotal) ? [{ label: 'Subtotal', value: money(subTotal) }] : []),
    ...(isShown(tax) ? [{ label: 'Tax', value: money(tax) }] : []),
    ...(isShown(txnTotal) ? [{ label: 'Total', value: money(txnTotal), strong: true }] : []),
  ];
}

/** Shows what somebody else pays, such as a warranty, and what the customer still has to pay. */
export function payerRows(details: QuoteDetails, money: Money): readonly PriceRow[] {
  const { hasAltPayer, altPayer = '', altTotal, customerTotal, warrantyCoverage, deductible } = details;
  if (!hasAltPayer) return [];
  // The comparison ignores case, but the label keeps the spelling of the record.
  const isWardelle = altPayer.toLowerCase() === 'wardelle warranty';
  return [
    { label: 'Warranty Coverage Total', value: money(warrantyCoverage) },
    ...(isNotEmpty(deductible) ? [{ label: 'Deductible', value: money(deductible) }] : []),
    { label: isWardelle ? `${altPayer} Subtotal` : altPayer, value: money(altTotal), strong: true },
    { label: 'Customer Pays', value: money(customerTotal), strong: true },
  ];
}

// Rows about approvals: who has approved which price

export function approvedItemRows(
  { lineDetails = [], total }: ApprovedItem,
  money: Money,
): readonly PriceRow[] {
  // Here the record itself says through hasQuantity whether to show the quantity, while workRows
  // derives that from the product.
  const lines = lineDetails.map(({ description = '', hasQuantity, quantity, total: amount }) => ({
    label: hasQuantity ? `${description} ×\u00a0${quantity}` : description,
    value: money(amount),
  }));
  return [...lines, ...sumRow('Item total', total, money)];
}

export function approvalRows(approval: QuoteApproval, money: Money): readonly PriceRow[] {
  // The flags of the approval decide which groups of rows appear, not the presence of the records.
  // If a flag is set but its record is missing, optional chaining gives a row without a name
  // instead of an exception.
  const { original, originalMaster, master } = approval;
  return [
    ...(approval.hasOriginal
      ? [
          { label: 'Original Estimate', value: money(original?.exPrice) },
          { label: 'Original Authorized By', value: original?.exName },
        ]
      : []),
    ...(approval.hasOriginalMaster
      ? [{ label: 'Original Work Approved By', value: originalMaster?.exName }]
      : []),
    { label: 'Final Estimate', value: money(approval.total) },
    { label: 'Final Authorized By', value: words(approval.name, approval.phone) },
    ...(approval.hasApprover
      ? [{ label: 'Final Authorization Recorded By', value: approval.approverName }]
      : []),
    { label: 'Date Authorized', value: words(approval.date, approval.time, 'PDT/PST') },
    ...(approval.hasMaster
      ? [
          { label: 'Work Approved By', value: master?.exName },
          { label: 'Date Approved', value: words(master?.exDate, master?.exTime, 'PDT/PST') },
        ]
      : []),
    ...(isZero(approval.totalChange)
      ? []
      : [{ label: 'Additional Cost', value: money(approval.totalChange) }]),
  ];
}

// Rows about the job

export function jobRows(details: QuoteDetails, money: Money): readonly PriceRow[] {
  // A missing id becomes 0 and gets no row. The balance is left out if somebody else pays, since
  // payerRows then has a row for what the customer pays.
  const { jobId = 0, serviceDate, serviceAddress, balance, hasAltPayer } = details;
  return [
    ...(jobId >= 1 ? [{ label: 'Job Number', value: String(jobId) }] : []),
    { label: 'Service Date', value: serviceDate },
    ...(isNotEmpty(serviceAddress) ? [{ label: 'Service Location', value: serviceAddress }] : []),
    ...(isNotEmpty(balance) && !hasAltPayer
      ? [{ label: 'Balance Due', value: money(balance), strong: true }]
      : []),
  ];
}

/**
 * Without a vehicle, one row remains: the make, model and year with an empty value.
 */
export function vehicleRows({ vehicle = {} }: QuoteDetails): readonly PriceRow[] {
  const { label, year, make, model, trim, license, state, vin, mileage } = vehicle;
  return [
    ...(isNotEmpty(label) ? [{ label: 'Label', value: label }] : []),
    { label: 'Make/Model/Year', value: words(year, make, model, trim) },
    ...(isNotEmpty(license) ? [{ label: 'License', value: `${license} - ${state ?? ''}` }] : []),
    ...(isNotEmpty(vin) ? [{ label: 'VIN', value: vin }] : []),
    ...(isNotEmpty(mileage) ? [{ label: 'Mileage', value: mileageText(vehicle) }] : []),
  ];
}

/** Shows the numbers of the job in the records of the customer and of the insurer. */
export function referenceRows(
  { externalId, authorization }: Partial<JobRequest>,
  hasWarrantyService: boolean,
): readonly PriceRow[] {
  const claim = hasWarrantyService ? 'Warranty Claim Number' : 'Claim Number';
  return [
    ...(isNotEmpty(externalId) ? [{ label: 'Purchase Order (PO) Number', value: externalId }] : []),
    ...(isNotEmpty(authorization) ? [{ label: claim, value: authorization }] : []),
  ];
}

/**
 * A missing sum gives no row, whereas '0.00' gives one. The sum flag makes PriceRowsComponent
 * print the row in bold and hide its label visually.
 */
const sumRow = (label: string, amount: AmountText | undefined, money: Money): readonly PriceRow[] =>
  isNotEmpty(amount) ? [{ label, value: money(amount), sum: true }] : [];

/**
 * Drops empty parts before joining, so a missing model leaves no double space. As a const it must
 * not be called while the module is still loading; the functions above use it only when they are
 * called.
 */
const words = (...parts: readonly unknown[]) => parts.filter(isNotEmpty).join(' ');

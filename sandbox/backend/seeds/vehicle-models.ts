/*
 * Offers the choices for describing a vehicle: models by make, a fallback for makes that are not
 * listed, trims, engines and tire sizes.
 */
import type { TireSizeOption } from '../../../src/app/core/records/vehicle.ts';

/** Model names by make. Every other make has the models of `anyMake`. */
export const models: Readonly<Record<string, readonly string[]>> = {
  Audi: ['A3', 'A4', 'Q5'],
  BMW: ['3 Series', '5 Series', 'X3'],
  Chevrolet: ['Equinox', 'Malibu', 'Silverado'],
  Ford: ['Escape', 'F-150', 'Focus', 'Transit', 'E-Transit'],
  Honda: ['Accord', 'Civic', 'CR-V', 'Odyssey'],
  Hyundai: ['Elantra', 'Santa Fe', 'Tucson'],
  Jeep: ['Cherokee', 'Wrangler'],
  Kia: ['Forte', 'Sorento', 'Soul'],
  Mazda: ['CX-5', 'Mazda3'],
  Nissan: ['Altima', 'Leaf', 'NV200', 'Rogue'],
  Subaru: ['Forester', 'Impreza', 'Outback'],
  Tesla: ['Model 3', 'Model Y'],
  Toyota: ['Camry', 'Corolla', 'Prius', 'RAV4', 'Sienna'],
  Volkswagen: ['Golf', 'Jetta', 'Tiguan'],
};

export const anyMake = ['Coupe', 'Sedan', 'Wagon'];

export const trims = ['Base', 'Sport', 'Limited'];

export const engines = ['2.0L 4-cylinder', '2.5L 4-cylinder', '3.5L V6'];

/**
 * The id is the position in this list, counted from 1, and the size is composed from the numbers:
 * the first row becomes id 1, 235/60R18. Seeded vehicles refer to id 2, which is 225/65R17, so
 * reordering the rows would give them another tire.
 */
export const tireSizes: readonly TireSizeOption[] = [
  [18, 235, 60],
  [17, 225, 65],
  [16, 215, 70],
].map(([rimSize, width, aspectRatio], index) => ({
  id: index + 1,
  size: `${width}/${aspectRatio}R${rimSize}`,
  width,
  aspectRatio,
  rimSize,
  custom: false,
}));

/*
 * Turns booked services into product records for the tag manager, renaming their fields. A missing
 * list gives an empty one.
 */
import { Injectable, Pipe, PipeTransform } from '@angular/core';

interface SoldService {
  readonly serviceCode?: number;
  readonly name?: string;
  readonly txnTotal?: number;
  readonly productDiscountCode?: string;
}

/** A product of the tag manager's add-to-cart and purchase records. */
export interface EcommerceProduct {
  readonly id?: number;
  readonly name?: string;
  readonly price?: number;
  readonly coupon?: string;
  readonly quantity: number;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'ecommerceProducts' })
export class EcommerceProductsPipe implements PipeTransform {
  transform(services: readonly SoldService[] | null | undefined): readonly EcommerceProduct[] {
    // Each service counts as one unit, so its total serves as the price. Fields that a service
    // lacks stay undefined.
    return (services ?? []).map(({ serviceCode, name, txnTotal, productDiscountCode }) => ({
      id: serviceCode,
      name,
      price: txnTotal,
      coupon: productDiscountCode,
      quantity: 1,
    }));
  }
}

import { FeedObjectBase } from '../feed-object-base';

/**
 * A paddock or a product in a record, stored and sent with it. A stored line is never deleted, but gets `active` false.
 */
export abstract class ApplicationLine extends FeedObjectBase {
  active = true;
}

type OwnFields<Line extends ApplicationLine> = Partial<Omit<Line, keyof ApplicationLine>>;

/** A paddock that was sprayed or got fertiliser. */
export class PaddockInApplication extends ApplicationLine {
  paddockExternalGUID: string | null;
  /** The part of the paddock that was covered, in percent. */
  paddockCovered: number | null;

  constructor({ paddockExternalGUID = null, paddockCovered = null }: OwnFields<PaddockInApplication> = {}) {
    super();
    this.paddockExternalGUID = paddockExternalGUID;
    this.paddockCovered = paddockCovered;
  }
}

/** The paddock that a mob grazed; by default the whole of it. */
export class PaddockInFeedApplication extends ApplicationLine {
  paddockExternalGUID: string | null;
  /** "Fractions", "Percentage" or "Square Metres" */
  areaType: string | null;
  /** "1/4", "1/3", "1/2", "2/3", "3/4" or "1" of a paddock; for the other types a whole number. */
  areaGrazed: string | null;

  constructor(fields: OwnFields<PaddockInFeedApplication> = {}) {
    super();
    const { paddockExternalGUID = null, areaType = 'Fractions', areaGrazed = '1' } = fields;
    this.paddockExternalGUID = paddockExternalGUID;
    this.areaType = areaType;
    this.areaGrazed = areaGrazed;
  }
}

/** An amount of a product. */
export class ProductLine extends ApplicationLine {
  productExternalGUID: string | null;
  amount: number | null;
  /** For a chemical in "Litres" or "kg" it may also be "ml" or "gm". */
  unit: string | null;

  constructor({ productExternalGUID = null, amount = null, unit = null }: OwnFields<ProductLine> = {}) {
    super();
    this.productExternalGUID = productExternalGUID;
    this.amount = amount;
    this.unit = unit;
  }
}

export class ProductInFeedApplication extends ProductLine {}
export class ProductInAgrichemicalApplication extends ProductLine {}

export type AreaGrazed = Pick<PaddockInFeedApplication, 'areaType' | 'areaGrazed'>;

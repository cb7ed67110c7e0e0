import { FeedObjectBase } from '../feed-object-base';

/**
 * A paddock or a product in a record. It is stored and sent only with the record. Once stored, it is never deleted:
 * `active` false says that it was taken back.
 */
export abstract class ApplicationLine extends FeedObjectBase {
  active = true;
}

/** What a new line is told; its identity is its own. */
type Told<Line extends ApplicationLine> = Partial<Omit<Line, keyof ApplicationLine>>;

/** A paddock that was sprayed or got fertiliser. */
export class PaddockInApplication extends ApplicationLine {
  paddockExternalGUID: string | null;
  /** The part of the paddock that was covered, in percent. */
  paddockCovered: number | null;

  constructor({ paddockExternalGUID = null, paddockCovered = null }: Told<PaddockInApplication> = {}) {
    super();
    this.paddockExternalGUID = paddockExternalGUID;
    this.paddockCovered = paddockCovered;
  }
}

/** The paddock that a mob grazed: the whole of it, unless told otherwise. */
export class PaddockInFeedApplication extends ApplicationLine {
  paddockExternalGUID: string | null;
  /** "Fractions", "Percentage" or "Square Metres" */
  areaType: string | null;
  /** "1/4", "1/3", "1/2", "2/3", "3/4" or "1" of a paddock; for the other types a whole number. */
  areaGrazed: string | null;

  constructor(told: Told<PaddockInFeedApplication> = {}) {
    super();
    const { paddockExternalGUID = null, areaType = 'Fractions', areaGrazed = '1' } = told;
    this.paddockExternalGUID = paddockExternalGUID;
    this.areaType = areaType;
    this.areaGrazed = areaGrazed;
  }
}

/** So much of a product. */
export class ProductLine extends ApplicationLine {
  productExternalGUID: string | null;
  amount: number | null;
  /** Of a chemical also "ml" or "gm", where its product is counted in "Litres" or "kg". */
  unit: string | null;

  constructor({ productExternalGUID = null, amount = null, unit = null }: Told<ProductLine> = {}) {
    super();
    this.productExternalGUID = productExternalGUID;
    this.amount = amount;
    this.unit = unit;
  }
}

export class ProductInFeedApplication extends ProductLine {}
export class ProductInAgrichemicalApplication extends ProductLine {}

export type AreaGrazed = Pick<PaddockInFeedApplication, 'areaType' | 'areaGrazed'>;

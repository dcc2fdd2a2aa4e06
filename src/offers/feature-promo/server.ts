import { list, must, type Of, text } from '../../runtime/record.ts';

/** The texts are keys, or what the operators have written. */
export const FeaturePromo = {
  /** A new season is a new promotion. */
  id: must(text),
  title: text,
  name: text,
  line: text,
  picture: text,
  /** The call to action that leads to the feature. */
  action: must(text),
  actionData: text,
};
export type FeaturePromo = Of<typeof FeaturePromo>;

export const FeaturePromos = { promos: list(FeaturePromo) };

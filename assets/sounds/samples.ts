/** Samples a second. */
export const rate = 44_100;

/**
 * Both channels have equal length, and later steps change them in place.
 */
export interface Samples {
  readonly left: Float64Array;
  readonly right: Float64Array;
  readonly loop: boolean;
}

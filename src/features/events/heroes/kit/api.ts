/** For features that are paid with hero coins, too. It brings the heroes' code with it. */
export { heroCoin } from '../look.ts';
export { calculateFakeReelsProbability, calculateWidgetIndicatorProbability, calcRelativePositionInBetRange } from '../probability.ts';
export { antebetKey } from '../season.ts';
export { coinFly, isSetNearlyFull } from '../side-panel.ts';

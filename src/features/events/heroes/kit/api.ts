/** For features that are paid with hero coins, too. It brings the heroes' code with it. */
export { coinFly } from '../coin-fly.ts';
export { heroCoin } from '../theme.ts';
export { calculateFakeReelsProbability, calculateWidgetIndicatorProbability } from '../probability.ts';
export { antebetKey, heroesAntebet } from '../season.ts';

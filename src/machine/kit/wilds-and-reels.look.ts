export * from './reel-features.look.ts';
export { collectedWilds, expandingWilds, nudgingWilds, randomWilds, roamingWilds, stickyWilds, wildReels } from './wilds.look.ts';

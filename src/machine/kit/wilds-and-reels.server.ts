export * from './reel-features.server.ts';
export { collectedWilds, expandingWilds, nudgingWilds, randomWilds, roamingWilds, stickyWilds, wildReels } from './wilds.server.ts';

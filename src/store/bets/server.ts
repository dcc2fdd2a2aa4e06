import { anything, byKey, list, maybe, must, num, type Of, or, text } from '../../runtime/record.ts';
import { post, server } from '../../runtime/server.ts';

const Bet = {
  totalBet: must(num),
  /** Without the ante-bets. */
  baseBet: num,
  /** By which the server knows the bet. */
  token: text,
  /** Features that the higher bet switches on, with their settings. */
  antebets: byKey(anything),
  /** What each of them costs, as a part of the base bet. */
  antebetFactors: byKey(num),
};
export type Bet = Of<typeof Bet>;

const Bets = { availableBets: list(Bet), currentBet: maybe(Bet), currentWager: or(num, 1), antebetFeatureNames: byKey(text) };
export type Bets = Of<typeof Bets>;

const methods = {
  featured: post('smart-bets/public/bets/featured', { machineId: must(text) }, Bets, { isRepeatable: true }),
  wagedBets: post('smart-bets/public/bets/wagedBets', { machineId: must(text) }, Bets, { isRepeatable: true }),
};
export const SmartBetServer = server('stage_data:gateway_service_path', methods, 'MAIN');
/** Where the configuration names no gateway. */
export const DirectSmartBetServer = server('stage_data:maas_service_path', methods, 'MAIN');

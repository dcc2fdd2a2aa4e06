/** The bets of the open machine. */
export { type Antebet, areAntebetsEqual, type BetModel, isAntebetOn } from './antebets.ts';
export { BetActivity, Bets, openBets, SmartBet } from './smart-bet.ts';

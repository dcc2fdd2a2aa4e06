/** The bets of the open machine. */
export { type Antebet, type AntebetModel, areAntebetsEqual, type BetModel } from './antebets.ts';
export { BetActivity, type BetInfo, Bets, getMaxBetModel, openBets, SmartBet, type TotalBetWithAntebets } from './smart-bet.ts';

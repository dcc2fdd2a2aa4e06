/** Members earn points for their clan by playing. The server tells of each receipt, and which chests it has reached. */

import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { flag, int, list, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

const log = logger('ClanPointsBetRangesService', Category.FEATURE);

const ReachedChest = { assetId: text };
const LeaguePointsMessage = {
  amount: num,
  /** All that the player has now. */
  userBalance: num,
  totalPoints: num,
  sourceType: text,
  sourceId: text,
  maxChestAchieved: flag,
  /** The highest one first. */
  achievedChests: list(ReachedChest),
};
export type LeaguePointsMessageModel = Of<typeof LeaguePointsMessage>;
export const LeaguePointsReceived = message('clan-points.received', LeaguePointsMessage, 'UNHEARD');

export const getTopAchievedChest = ({
  achievedChests,
}: Pick<LeaguePointsMessageModel, 'achievedChests'>): Of<typeof ReachedChest> | undefined => achievedChests[0];

/** Told twice of the same receipt, however much it was. */
export const isSameReceipt = (one: LeaguePointsMessageModel, other: LeaguePointsMessageModel): boolean =>
  one.sourceType === other.sourceType && one.sourceId === other.sourceId;

/** Whether the clans are being promoted now. */
export const isClanPromoActive = perSession(() => new Observable(false));

const BetRanges = { ranges: list({ minBet: num, maxBet: must(num), points: int }) };
export type ClanPointsBetRanges = Of<typeof BetRanges>;
export const ClanPointsServer = server(
  'stage_data:clan_points_server_path',
  { betRanges: get('bet-ranges/{key}', { key: must(text) }, BetRanges, { isForm: true }) },
  'SIMPLE',
);

/** What a spin earns at which bet, in this machine. None where the server doesn't tell. */
export async function getBetRanges(host: Host, machine: number): Promise<ClanPointsBetRanges> {
  try {
    return await host.ask(ClanPointsServer.betRanges, { key: String(machine) });
  } catch (error) {
    if (host.ended) throw error;
    log.error('Get Clan Points Bet ranges failed!', error);
    return { ranges: [] };
  }
}

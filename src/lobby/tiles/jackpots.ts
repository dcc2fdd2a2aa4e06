import { getNamesByKind, jackpotRepository } from '../../machine/progressive-jackpot/api.ts';
import { clock } from '../../runtime/clock.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { membership } from '../catalogue/membership.ts';
import { type JackpotLabel, jackpotLabels } from './indications.ts';

export interface JackpotSource {
  readonly label: JackpotLabel;
  /** Asked every second for the tiles in sight. Nothing for a machine that takes no part. */
  amountOf(machine: number): number | undefined;
}
export const jackpotSources = perSession(() => new OwnedList<JackpotSource>());

/** What a machine's plaque says now: a feature's jackpot, else that of the jackpot service, else the one in the list of machines. */
export function jackpotOf(host: Host, game: GameModel): { readonly label: JackpotLabel; readonly amount: number } | undefined {
  const sources = host.get(jackpotSources).value;
  for (const label of jackpotLabels)
    for (const source of sources) {
      const amount = source.label === label && source.amountOf(game.gameId);
      if (amount) return { label, amount };
    }
  const { jackpot, jackpotPerSecond, jackpotLabel } = game.facts;
  const shared = host.get(jackpotRepository).jackpots.value.getJackpotGameInfo(game.gameId)?.jackpot;
  const listed = jackpot + (jackpotPerSecond * Math.max(0, clock.now() - game.readAt)) / 1000;
  const amount = Math.floor(shared ? Math.max(0, ...shared.pools.map(({ prize }) => prize)) : listed);
  if (amount <= 0) return undefined;
  const isLinked = game.isClubGame && host.get(membership).value.inClub;
  const names = getNamesByKind(shared?.kind);
  const label = isLinked ? (names?.linkedJackpotPart ?? 'LinkedJackpotIndication') : (names?.jackpotArenaPart ?? jackpotLabel);
  return { label, amount };
}

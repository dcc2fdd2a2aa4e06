import type { Host } from '../../../runtime/host.ts';
import { perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { orIfPaid } from '../../../store/rewards/api.ts';
import { ClansTournamentsServer, type TournamentInfo } from './server.ts';

const log = logger('ClansTournamentsWinMessageStorage', Category.FEATURE);

/** Nothing when the server doesn't tell. */
export const getTournamentsInfo = (host: Host, clanId: string): Promise<readonly TournamentInfo[] | undefined> =>
  host.attempt(host.ask(ClansTournamentsServer.info, { clanId }));
export const getTournamentsShortInfo = (host: Host, clanId: string) => host.attempt(host.ask(ClansTournamentsServer.shortInfo, { clanId }));

/** Fails with the reason why the player doesn't get them. */
export function collectTournamentRewards(host: Host, clanId: string, { clansGroupId: groupId }: TournamentInfo): Promise<unknown> {
  const ifPaid = async () => {
    const now = (await getTournamentsInfo(host, clanId))?.find((one) => one.clansGroupId === groupId);
    return now && !now.availableReward ? {} : undefined;
  };
  return orIfPaid(host.ask(ClansTournamentsServer.collectRewards, { groupId }), ifPaid);
}

/** Tournaments that the player's clan has won, until they have been told; the first one first. */
class WinMessages {
  readonly #waiting: TournamentInfo[] = [];
  readonly #known = new Set<string>();
  readonly #collected = new Set<string>();

  /** One that has been here before is no news. */
  addMessage(won: TournamentInfo): void {
    if (this.#known.has(won.clansGroupId)) return;
    this.#known.add(won.clansGroupId);
    this.#waiting.push(won);
  }
  getAndRemoveMessage(): TournamentInfo | undefined {
    const first = this.#waiting.shift();
    if (!first) log.error("Can't get or remove message");
    return first;
  }
  /** Its prize has not been collected, so it may come again. */
  forget({ clansGroupId }: TournamentInfo): void {
    this.#known.delete(clansGroupId);
  }
  collected({ clansGroupId }: TournamentInfo): void {
    this.#collected.add(clansGroupId);
  }
  isCollected({ clansGroupId }: TournamentInfo): boolean {
    return this.#collected.has(clansGroupId);
  }
  get hasMessages(): boolean {
    return this.#waiting.length > 0;
  }
}
export const winMessages = perSession(() => new WinMessages());

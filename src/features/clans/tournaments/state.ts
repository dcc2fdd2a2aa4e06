import type { Host } from '../../../runtime/host.ts';
import { perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { safe } from '../../../runtime/server.ts';
import { ClansTournamentsServer, type TournamentInfo } from './server.ts';

const log = logger('ClansTournamentsWinMessageStorage', Category.FEATURE);

/** Nothing when the server doesn't tell. */
export const getTournamentsInfo = (host: Host, clanId: string): Promise<readonly TournamentInfo[] | undefined> =>
  host.attempt(host.ask(ClansTournamentsServer.info, { clanId }));
export const getTournamentsShortInfo = (host: Host, clanId: string) => host.attempt(host.ask(ClansTournamentsServer.shortInfo, { clanId }));

/** False when the server refuses, and also when it can't be reached. */
export const collectTournamentRewards = async (host: Host, groupId: string): Promise<boolean> =>
  (await host.attempt(host.ask(safe(ClansTournamentsServer.collectRewards), { groupId })))?.isSuccess ?? false;

/** Tournaments that the player's clan has won, until they have been told; the first one first. */
class WinMessages {
  readonly #waiting: TournamentInfo[] = [];
  readonly #known = new Set<string>();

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
  get hasMessages(): boolean {
    return this.#waiting.length > 0;
  }
}
export const winMessages = perSession(() => new WinMessages());

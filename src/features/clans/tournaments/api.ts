import { request, topic } from '../../../runtime/bus.ts';

/** Clans against clans, for some days. */
export const ClansTournaments = topic('GB.ClansTournaments', {
  /** Opens a tournament's arena; without an id, that of the one that runs. */
  openArena: request<{ ClanId: string; TournamentId: string; ActivationSource: string }>('OpenClansTournamentsArena'),
});

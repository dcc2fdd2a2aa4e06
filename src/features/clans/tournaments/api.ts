import { request, topic } from '../../../runtime/bus.ts';

/** Clans against clans, for some days. */
export const ClansTournaments = topic('GB.ClansTournaments', {
  /** Opens a tournament's arena; without an id, that of the one that runs. */
  openArena: request<{ ClanId: string; TournamentId: string; ActivationSource: string }>('OpenClansTournamentsArena'),
  /** Shows the prizes that wait in the player's clan. Only members can collect them, so whoever lets the player leave asks for this first. */
  handOutPrizes: request('HandOutClansTournamentsPrizes'),
});

/*
 * Declares the bus topic through which the league's popups are requested; only openInfo carries
 * data.
 */
import { request, topic } from '../../../runtime/bus.ts';

export const SpinnersLeague = topic('GB_SPINNERS_LEAGUE_TOPIC', {
  openInfo: request<{ activationSource: string }>('OPEN_INFO_NOTIFICATION'),
  openRules: request('OPEN_RULES_POPUP_NOTIFICATION'),
  openWelcome: request('OPEN_WELCOME_POPUP_NOTIFICATION'),
});

import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { EmailConsentServer } from './server.ts';

const fromLevel = 6;
const consentOf = keeps('emailConsent', (): { isGiven?: boolean } => ({}));

export const emailConsentStandIn = standIn(EmailConsentServer, {
  state: (player) => ({ shouldAsk: player.level >= fromLevel && consentOf(player).isGiven === undefined }),
  answer(player, { isGiven }) {
    consentOf(player).isGiven = isGiven;
    return {};
  },
});

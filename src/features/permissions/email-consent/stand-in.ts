import { clock } from '../../../runtime/clock.ts';
import { inText, reader, text } from '../../../runtime/record.ts';
import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import { UserDetailServer } from '../../../store/requests/api.ts';
import { EmailConsentServer } from './server.ts';

const fromLevel = 6;
const consentOf = keeps('emailConsent', (): { isGiven?: boolean } => ({}));
const addressOf = keeps('emailAddress', () => ({ email: '', askAgainAt: 0 }));

export const emailConsentStandIn = standIn(EmailConsentServer, {
  state: (player) => ({ shouldAsk: player.level >= fromLevel && consentOf(player).isGiven === undefined }),
  /** Who agreed to letters is asked where they should go: after a game, once a week, and once a year whether that is still right. */
  reminder(player, { isBackFromGame }) {
    const address = addressOf(player);
    const isDue = isBackFromGame && Boolean(consentOf(player).isGiven) && clock.now() >= address.askAgainAt;
    if (isDue) address.askAgainAt = clock.now() + days(7);
    return { isDue, email: address.email };
  },
  answer(player, { isGiven }) {
    consentOf(player).isGiven = isGiven;
    return {};
  },
});

const Details = reader(inText({ email: text }));
const [valid, wrongEmail] = [0, -90];

export const userDetailsStandIn = standIn(UserDetailServer, {
  sendUserDetail(player, { details }) {
    const { email } = Details(details);
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) return { result: wrongEmail };
    Object.assign(addressOf(player), { email, askAgainAt: clock.now() + days(365) });
    return { result: valid };
  },
});

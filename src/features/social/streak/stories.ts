/*
 * Sets up sample players for the stories of the arena. `friends` replaces the player's streak
 * partners with residents and writes their bonds directly, and each story names what should then
 * be seen.
 */
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { matching } from '../matching/stand-in.ts';
import { SocialStreak, streakFeatureName } from './api.ts';
import { StreakNotification } from './server.ts';
import { bondOf, idOfBond } from './streak.stand-in.ts';

/** Friends with streaks of so many days; some have sent their gift today. */
const friends =
  (...streaks: readonly number[]) =>
  (player: Player) => {
    const day = seasonAt({ days: 1 }).id;
    // Drops the player's earlier streak pairs, so the listed friends are the only ones; pairs of
    // other features stay.
    matching().pairs = matching().pairs.filter(({ feature, people }) => feature !== streakFeatureName || !people.includes(player.id));
    streaks.forEach((streak, i) => {
      const { id } = residents[11 + i * 3]!;
      matching().pairs.push({ feature: streakFeatureName, people: [player.id, id] });
      const isWhole = i === 1;
      // The first friend has sent today, the second and the player both have, to the third only
      // the player has, and from the fourth on neither has.
      const sent = { [id]: i < 2 ? day : 0, [player.id]: isWhole || i === 2 ? day : 0 };
      Object.assign(bondOf(idOfBond(player.id, id)), {
        streak,
        lastDay: isWhole ? day : day - 1,
        sent,
        sentAt: { [player.id]: 0 },
        poked: {},
      });
    });
  };

export default stories(
  { isAlone: true, opens: (host) => host.ask(SocialStreak.openArena), sees: 'friendCards' },
  {
    friends: friends(12, 31, 4, 0, 7),
    'a gift sent': { given: friends(12, 31, 4), taps: ['sendBackBtn'], sees: 'levelTxt' },
    nobody: { given: friends(), sees: 'inviteFirstBtn' },
    notice: {
      opens: () => {},
      happens: (player) => tell(player, StreakNotification, { notificationType: 'GIFT_RECEIVED' }),
      sees: 'noticeBtn',
    },
  },
);

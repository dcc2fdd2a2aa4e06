import { clock } from '../../../runtime/clock.ts';
import type { Player } from '../../../stand-in/player.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { hasSeen, tutorialsOf } from '../../shared/tutorial/stand-in.ts';
import { matching } from '../matching/stand-in.ts';
import { PlayTogether, playTogetherName } from './api.ts';
import { playOf } from './play-together.stand-in.ts';

/** Friends at whose safes the player has rolled so many points. */
const safes =
  (...points: readonly number[]) =>
  (player: Player): void => {
    matching().pairs = matching().pairs.filter(({ feature, people }) => feature !== playTogetherName || !people.includes(player.id));
    const play = playOf(player);
    Object.assign(play, { extra: 60, isVaultPaid: false, matches: {} });
    points.forEach((own, i) => {
      const { id } = residents[21 + 4 * i]!;
      matching().pairs.push({ feature: playTogetherName, people: [player.id, id] });
      play.matches[id] = { own, friend: 0, spent: own > 0 ? 9 : 0, paid: 4, isCollected: own > 400 };
    });
  };
const invited = (player: Player): void => {
  matching().invitations.push({ feature: playTogetherName, from: residents[9]!.id, to: player.id, at: clock.now() });
};

export default stories(
  {
    given: hasSeen('play-together-safes', 'play-together-invite', 'play-together-dice'),
    isAlone: true,
    opens: (host) => host.publish(PlayTogether.open),
    sees: 'safes',
  },
  {
    'a new season': { given: safes(10, 40), sees: 'startBtn' },
    safes: { given: safes(90, 500, 10, 0), taps: ['startBtn'], sees: 'inviteBtn' },
    'a safe goes open': { given: safes(359), sees: 'keyCardTxt' },
    'dice against a safe': { given: safes(40), taps: ['startBtn', 'safeBtn'], sees: 'rollBtn' },
    'the first roll': {
      given: (player) => {
        safes(40)(player);
        tutorialsOf(player).all = tutorialsOf(player).all.filter(({ tutorialType }) => tutorialType !== 'play-together-dice');
        playOf(player).matches[residents[21]!.id]!.spent = 0;
      },
      taps: ['startBtn', 'safeBtn'],
      sees: 'speech',
    },
    'nobody yet': { given: (player) => (safes()(player), invited(player)), taps: ['startBtn'], sees: 'inviteFirstBtn' },
  },
);

import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { Clans } from '../clans/api.ts';
import { clans } from '../clans/clans.stand-in.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';
import { collect, help, runningIn } from './challenges.stand-in.ts';

/** The player has brought their clan so far, in parts of the goal. */
const helped = (part: number) => (player: Player) => {
  memberWith(500)(player);
  const clan = clans.of(player)!;
  for (const { name, pot } of runningIn(clan)) {
    pot.best = 0;
    help(clan, player, name, Math.ceil(pot.goal * part));
  }
};

export default stories(
  {
    isAlone: true,
    opens: (host) => {
      host.publish(Clans.openPage, { page: 'CHALLENGES', activationSource: 'story' });
    },
    sees: 'missionProgress',
  },
  {
    page: helped(0.3),
    'on the way': { given: helped(0.6), taps: ['//missions//collectBtn'], sees: 'midRewardBtn' },
    summit: { given: helped(1), taps: ['//missions//collectBtn'], sees: 'centralBtn' },
    paid: {
      given(player) {
        helped(1)(player);
        const clan = clans.of(player)!;
        for (const { id } of runningIn(clan)) collect(player, clan, id, 'final');
      },
      taps: ['//missions//collectBtn'],
      sees: 'finalCoinsTxt',
    },
  },
);

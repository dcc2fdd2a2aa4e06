import { raise, Spun } from '../../../stand-in/events.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { hasSeen, tutorialsOf } from '../../shared/tutorial/stand-in.ts';
import { Clans } from '../clans/api.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';
import { dashOf, earnBadges } from './dash.stand-in.ts';
import { onboardings } from './onboardings.ts';

const open = (page: 'Rewards' | 'Missions' | 'Rank') => ({
  opens: (host: Parameters<NonNullable<Parameters<typeof stories>[0]['opens']>>[0]) => {
    host.publish(Clans.openPage, { page, activationSource: 'story' });
  },
});
/** A member who has done some of the missions. */
const rowed =
  (badges: number, isPremium = false) =>
  (player: Player) => {
    memberWith(500)(player);
    const part = dashOf(player);
    Object.assign(part, { isPremium, isToldEligible: true });
    part.missions[0]!.progress = 30;
    part.missions[1]!.progress = part.missions[1]!.target;
    if (badges) earnBadges(player, badges);
  };

export default stories(
  { isAlone: true, given: hasSeen(...onboardings) },
  {
    'shown round': { given: (player) => (rowed(10)(player), void (tutorialsOf(player).all = [])), ...open('Missions'), sees: 'bubbleTxt' },
    bar: { given: rowed(45), ...open('Rewards'), sees: 'passBar' },
    'prizes wait': { given: rowed(60, true), ...open('Rewards'), sees: 'slotTake' },
    missions: { given: rowed(45), ...open('Missions'), sees: 'missions' },
    ranks: { given: rowed(10), ...open('Rank'), taps: ['Missions', 'Rank'], sees: 'rankBigIcon' },
    'golden crew': { given: rowed(60), ...open('Rewards'), taps: ['premiumBtn'], sees: 'skuHolderLayout' },
    'a mission is done': {
      given: (player) => {
        rowed(0)(player);
        dashOf(player).missions[0]!.progress = 49;
      },
      happens: (player) => raise(player, Spun, { machine: 585, kind: 'spin', bet: 1000, win: 0 }),
      sees: 'okBtn',
    },
  },
);

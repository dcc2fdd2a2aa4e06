import { themes } from '../../framework/look/theme.ts';
import { tooltipTextBlock } from '../../framework/toolkit/tooltip.ts';
import { clock } from '../../runtime/clock.ts';
import { hours } from '../../runtime/durations.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import { words } from '../../runtime/words.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { stories } from '../../stand-in/story.ts';
import { bonusOf } from '../../store/time-bonuses/stand-in.ts';
import { tab, Tabs } from '../tabs/api.ts';
import { type BarIconState, bonusBoosters, type FeatureIcon, showBarIcon } from './api.ts';

function withIcons(host: Host): void {
  const icons: [FeatureIcon, string, string, BarIconState][] = [
    ['CLANS', 'ui/shield', 'lobby_club', { locked: 'LEVEL 20' }],
    ['GLIM_CARDS', 'ui/cards', 'bar_album', { badge: 3 }],
    ['QUEST', 'ui/scroll', 'lobby_vip', { isNew: true }],
    ['SPINNERS_LEAGUE', 'ui/trophy', 'lobby_vip', { until: clock.now() + 7_200_000 }],
    ['REWARDS', 'BottomBar2023/rewards', 'bar_rewards', { badge: true }],
  ];
  for (const [icon, picture, caption, state] of icons) showBarIcon(host, { icon, picture, caption, open() {} }, new Observable(state));
  const say = tooltipTextBlock(words(host, 'hallOfFame_allEarned'));
  tab({
    type: 'CLANS',
    title: 'lobby_club',
    icon: 'ui/shield',
    theme: themes.jungle,
    sections: { MAIN: say, PROMO() {} },
    tooltips: { '': say },
  })(host);
  host.publish(Tabs.notification, { type: 'CLANS', isVisible: true });
}

export default stories(
  { opens: (host) => withIcons(host.get(Session)) },
  {
    icons: { sees: 'iconBtn', isInRoom: true },
    newcomer: {
      given(player) {
        Object.assign(player, { level: 6, coins: 24_000 });
        switchFor(player, { Quest: false, levelMap: false, MissionsCenter: false, spinnersLeague: false, prizeCraze: false });
      },
      opens() {},
      sees: 'collectBtn',
      isInRoom: true,
    },
    tabCard: { taps: ['tabBtn'], sees: 'tabCardTxt' },
    tabInMachine: {
      machine: 585,
      given: (player) => switchFor(player, { gb20MachinePanelMain: false }), // beside the newer side panel there are no tabs
      sees: 'tabBtn',
    },
    waiting: {
      isAlone: true, // the boosters would explain themselves first
      opens: (host) => (host.get(bonusBoosters).value = { bonanzaUntil: clock.now() + 5_400_000, pipvaultUntil: clock.now() + 9e7 }),
      taps: ['collectBtn'],
      sees: 'timerTxt',
    },
    waitingForRoll: {
      given: (player) => void Object.assign(bonusOf(player), { count: 2, readyAt: clock.now() + hours(1) }),
      sees: 'pipvaultTxt',
      isInRoom: true,
    },
  },
);

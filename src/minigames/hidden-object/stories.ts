import { revealWidget } from '../../framework/widgets/reveal.ts';
import { leftPanels, MachinesLeftSidePanel } from '../../machine/left-side-bar/api.ts';
import { expandInPanel } from '../../machine/side-panel/api.ts';
import { Session } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';
import { switchFor } from '../../stand-in/flags.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { playMiniGame } from './game.ts';
import { CompletePopup, InfoPopup, ItemsPopup, RoundRewardPopup, TimeIsUpPopup } from './popups.ts';
import { collectSet, collectThing, nearEnd } from './stand-in.ts';

const half = (player: Player): void => {
  switchFor(player, { levelMap: false }); // its notice would turn the list beside the reels away
  for (let i = 0; i < 6; i++) collectThing(player);
};

export default stories(
  { isAlone: true },
  {
    // Whoever searches for the first time reads first how it goes.
    'the study': { given: collectSet, opens: playMiniGame, taps: ['okBtn'], sees: 'hintBtn', closes: ['closeBtn'] },
    rules: { opens: (host) => host.show(InfoPopup, InfoPopup.example!), sees: 'okBtn' },
    'the set': { opens: (host) => host.show(ItemsPopup, ItemsPopup.example!), sees: 'okBtn' },
    'all found': { opens: (host) => host.show(RoundRewardPopup, RoundRewardPopup.example!), sees: 'takeBtn', closes: ['takeBtn'] },
    'the story': { opens: (host) => host.show(CompletePopup, CompletePopup.example!), sees: 'closeCaseBtn', closes: ['closeCaseBtn'] },
    'time is up': { opens: (host) => host.show(TimeIsUpPopup, TimeIsUpPopup.example!), sees: 'okBtn', closes: ['okBtn'] },
    'beside the reels': {
      machine: 664,
      given: half,
      opens: (host) => revealWidget(host, 'HIDDEN_OBJECT'),
      sees: 'IconSizeFitter',
      isInRoom: true,
      closes: [],
    },
    'the panel': {
      machine: 664,
      given: half,
      async opens(host) {
        await revealWidget(host, 'HIDDEN_OBJECT');
        const session = host.get(Session);
        session.start(() => expandInPanel(session, 'HIDDEN_OBJECT'));
      },
      sees: 'magnifyGlass',
      closes: [],
    },
    'the last set': { given: nearEnd, opens: playMiniGame, taps: ['okBtn'], sees: 'hintBtn', closes: ['closeBtn'] },
    'its older tile': {
      machine: 664,
      given: (player) => (half(player), switchFor(player, { gb20MachinePanelMain: false })),
      opens: (host) => revealWidget(host, 'HIDDEN_OBJECT'),
      sees: 'widgetLens',
      isInRoom: true,
      closes: [],
    },
    'without the side panel': {
      machine: 664,
      given: (player) => (half(player), switchFor(player, { gb20MachinePanelMain: false })),
      async opens(host) {
        await reaches(host, host.get(leftPanels), (all) => all.some(({ type }) => type === 'HIDDEN_OBJECTS'));
        host.publish(MachinesLeftSidePanel.setHighestPriority, 'HIDDEN_OBJECTS');
      },
      sees: 'magnifyGlass',
      closes: [],
    },
  },
);

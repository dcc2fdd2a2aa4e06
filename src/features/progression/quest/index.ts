import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { ExternalContentOutlet } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { aboveBet } from './antebet.ts';
import { Quest } from './api.ts';
import { openArena } from './arena.ts';
import { followNews } from './events.ts';
import { questFrame } from './frame.ts';
import { howToPlay } from './help.ts';
import { questMachine } from './machine.ts';
import { isOver } from './model.ts';
import { clearPreferences, prefer, questPreferences } from './preferences.ts';
import { followQuest, questAvailability, shownQuest } from './state.ts';
import { logo } from './theme.ts';
import { callsFor, questMission, questWidget } from './widget.ts';

const questIcon = barIcon({
  icon: 'QUEST',
  flag: 'Quest',
  picture: logo,
  caption: 'quest_icon',
  open: (me) => openArena(me),
  source: shownQuest,
  state: (quest) => quest !== undefined && !isOver(quest, clock.now()) && { badge: callsFor(quest), until: quest.expiration },
});

const frameWhileThereIsOne = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(shownQuest), (state) => state !== undefined),
    (me, isThere) => isThere && questFrame(me),
  );

/** Who has gone to a machine from the quest finds it open when they come back. */
async function returnToArena(host: Host): Promise<void> {
  if (!host.get(questPreferences).value.arenaTransition) return;
  prefer(host, { arenaTransition: false });
  await interrupt(host, { rank: 'recovery' }, (me) => openArena(me));
}

export default feature({
  always: [
    followQuest,
    followNews,
    clearPreferences,
    answer(Quest, { availability: questAvailability }),
    (host) => host.on(Quest.open, () => openArena(host)),
    (host) => host.on(Quest.openDifficultyScreen, () => openArena(host, 'DIFFICULTY')),
    (host) => host.on(Quest.openCurrentMachine, () => openArena(host, 'MACHINE')),
    questIcon,
    questWidget,
    questMission,
    howToPlay,
    frameWhileThereIsOne,
    aboveBet,
    fill(ExternalContentOutlet, questMachine),
  ],
  lobby: [returnToArena],
});

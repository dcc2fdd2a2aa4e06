import type { SceneNode } from '../../../engine/nodes/node.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, button, counted, holder, label, progress, sceneView } from '../../../framework/views/view.ts';
import { showPinnedWidget } from '../../../framework/widgets/widget.ts';
import { Machines } from '../../../machine/api.ts';
import { roughTimeWithSeconds } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { int } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { move } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { openArena } from './arena.ts';
import { joinState } from './join.ts';
import { currentMission, progressOf } from './model.ts';
import { lavaSettings } from './settings.ts';
import { isOn, loadState, missionProgress, shownRace } from './state.ts';

const FeatureIcon = sceneView('LavaQuest/FeatureWidget/sceneFeatureIcon.object', { symbol: holder('symbolContainet') });
const PinnedWidget = sceneView('LavaQuest/FeatureWidget/scenePinnedWidget.object', {
  open: counted(button('widgetBtn')),
  icon: holder('iconPlace'),
  bar: progress('progressBar'),
  stone: label('stoneTxt'),
  timeLeft: label('timerTxt'),
});

async function pinned(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, PinnedWidget, into);
  await build(host, FeatureIcon, view.icon);
  const race = host.get(shownRace);
  race.watch(host, (state) => {
    const mission = state?.status === 'RACING' ? currentMission(state) : undefined;
    view.stone.text = mission ? `${mission.index + 1}/${state!.missions.length}` : words(host, 'lava_play');
    host.start((me) => me.animate(move(view.bar, { value: mission ? progressOf(mission) : 0 }, 400)));
  });
  showTimeLeft(host, view.timeLeft, () => race.value?.endsAt ?? 0, roughTimeWithSeconds);
  host.on(view.open.tapped, () => openArena(host, false));
}

/** Beside the reels for as long as there is a race. */
export const pinnedWidget = (host: Host) =>
  stateSwitch(host, mapped(host.get(shownRace), isOn), (me, isRunning) => isRunning && showPinnedWidget(me, 'LAVA_QUEST', pinned));

/** The arena shows each jump when the reels rest, and closes by itself. */
export const showJumps = (host: Host) =>
  stateSwitch(
    host,
    mapped(host.get(shownRace), (state) => (isOn(state) && state.status !== 'OPEN' ? `${state.status} ${state.currentIndex}` : undefined)),
    async (me, place) => {
      const state = me.get(shownRace).value;
      if (!place || !state) return;
      if (state.status === 'RACING' && state.currentIndex <= missionProgress(me).seenIn(state)) return;
      await interrupt(me, { rank: 'reward', in: ['GAME'] }, (one) => openArena(one, true, one.get(shownRace).value));
    },
  );

const Invited = saved({ LavaForcedJoins: int });

/** Invites players to the race after some spins, unless they have put it off or never come. */
export async function inviteToRace(host: Host): Promise<void> {
  const { amountOfSpinsToFirstActivation, activationSpinsCooldown, activationMaxCount, disableForceJoinMaxCount } =
    await host.ask(lavaSettings);
  const [notes, session] = [host.get(Invited), host.get(joinState)];
  host.on(Machines.spinEnded, async () => {
    const state = host.get(shownRace).value;
    if (!isOn(state) || state.status !== 'OPEN') return;
    if (++session.spins < (session.invitations === 0 ? amountOfSpinsToFirstActivation : activationSpinsCooldown)) return;
    const mayCome = session.joinOfferStatus !== 'Postponed' && notes.LavaForcedJoins < disableForceJoinMaxCount;
    if (!mayCome || session.invitations >= activationMaxCount) return;
    session.spins = 0;
    const now = await loadState(host, true);
    if (!isOn(now) || now.status !== 'OPEN') return;
    session.invitations++;
    notes.LavaForcedJoins++;
    await interrupt(host, { rank: 'news', in: ['GAME'] }, (me) => openArena(me, false, now));
    if (host.get(shownRace).value?.status !== 'OPEN') notes.LavaForcedJoins = 0;
  });
}

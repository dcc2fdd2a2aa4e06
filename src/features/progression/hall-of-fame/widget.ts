import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable, stateSwitch } from '../../../runtime/observable.ts';
import { openArena } from './arena.ts';
import { activeChallenge, areAllEarned, machineChallenges, progressText } from './machine-challenges.ts';
import { MedalWidgetPopup } from './popups.ts';
import type { FullInfo } from './server.ts';
import { shownInfo } from './service.ts';
import { logo, velvet } from './theme.ts';

/** The medals of the open machine, or the arena where it has none. */
async function openMedals(host: Host): Promise<void> {
  const machine = host.get(machineChallenges).value;
  const info = await machine?.getFullInfo();
  if (!machine || !info) return openArena(host);
  machine.updateRecentlyCompleted();
  const data = { info, text: machine.text, minBet: machine.shortInfo.minBetAmount };
  if ((await host.show(MedalWidgetPopup, data)) === 'PROCEED') await openArena(host, 'MACHINES');
}

/** Beside the reels: how far the next medal of this machine is, and whether rewards of the season wait. */
export function medalWidget(host: Host): void {
  const medals = new Observable<WidgetState>({});
  const state = new Observable<WidgetState>({});
  const show = () => {
    const dot = host.get(shownInfo).value.seasonChallenges.filter(({ status }) => status === 'COMPLETED').length;
    state.value = { ...medals.value, dot, ...(dot > 0 && { frame: 'shining' }) };
  };
  medals.watch(host, show);
  host.get(shownInfo).watch(host, show);
  stateSwitch(host, host.get(machineChallenges), async (me, machine) => {
    medals.value = {};
    if (!machine) return;
    const showProgress = (info: FullInfo) => {
      const active = activeChallenge(info);
      if (active) medals.value = { progress: active.progress / 100, counter: progressText(active.progress) };
      else if (areAllEarned(machine.shortInfo))
        medals.value = { progress: 1, counter: '100%', frame: info.isRecentlyCompleted ? 'shining' : 'plain' };
    };
    me.on(machine.fullInfoUpdated, showProgress);
    const info = await machine.getFullInfo();
    if (info) showProgress(info);
  });
  showFeatureWidget(host, { type: 'HALL_OF_FAME', title: 'hallOfFame_tab', logo, theme: velvet, open: openMedals }, state);
}

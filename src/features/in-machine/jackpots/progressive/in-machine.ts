import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { waitForMachineIdle } from '../../../../framework/machine-activity.ts';
import { interrupt } from '../../../../framework/screen/interrupt.ts';
import { Screen } from '../../../../framework/screen/screen.ts';
import { Machines } from '../../../../machine/api.ts';
import {
  isGameWithJackpot,
  isJackpotEnabledForGame,
  type Jackpot,
  type JackpotGameInfo,
  jackpotRepository,
  Jackpots,
} from '../../../../machine/progressive-jackpot/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import { reaches } from '../../../../runtime/observable.ts';
import { int, list } from '../../../../runtime/record.ts';
import { saved } from '../../../../runtime/settings.ts';
import { BetPopup, EligibilityScreen } from './eligibility.ts';
import { type JackpotPanel, linkedPanel, superPanel } from './panel.ts';
import { jackpotProgression, updateProgression } from './progression.ts';
import { JackpotLevelReached } from './server.ts';

/** With which the panel is opened. */
interface JackpotPanelParameters {
  readonly totalBet?: number | undefined;
  readonly status: 'ELIGIBLE' | 'NON_ELIGIBLE' | 'UNKNOWN';
}

/** Jackpots for which the player has been asked for a bet; later they open the question themselves. */
const Notes = saved({ introducedJackpots: list(int) });

/** The player chooses for which pools they play; without a choice their bet stays. */
async function askForBet(host: Host, jackpot: Jackpot): Promise<JackpotPanelParameters> {
  const current = await host.ask(Machines.current);
  if (!current) return { status: 'UNKNOWN' };
  const question = { jackpot, totalBets: current.totalBets, totalBet: current.totalBet };
  const chosen = await (jackpot.kind === 'SUPER' ? host.show(EligibilityScreen, question) : host.show(BetPopup, question));
  const lowest = Math.min(...jackpot.pools.map(({ betFrom }) => betFrom));
  if (typeof chosen === 'number') return { totalBet: chosen, status: 'ELIGIBLE' };
  return { status: current.totalBet >= lowest ? 'ELIGIBLE' : 'NON_ELIGIBLE' };
}

/** As soon as the reels rest. One who plays for a jackpot bets at least so much, any other at most. */
async function changeBet(host: Host, { totalBet, status }: JackpotPanelParameters): Promise<void> {
  await waitForMachineIdle(host);
  if (totalBet !== undefined && status !== 'UNKNOWN')
    await host.ask(Machines.changeBet, { bet: totalBet, higherOrEqual: status === 'ELIGIBLE' });
}

/** Free spins have the room beside the reels for themselves; after them the panel is as it was. */
function restInFreeSpins(host: Host, panel: JackpotPanel): void {
  let areFreeSpins = false;
  let wasVisible = false;
  host.on(Machines.activities, ({ areFreespinsActive }) => {
    if (areFreespinsActive === areFreeSpins) return;
    areFreeSpins = areFreespinsActive;
    if (areFreeSpins) wasVisible = panel.isVisible.value;
    if (wasVisible) host.start(() => (areFreeSpins ? panel.hide() : panel.show()));
  });
}

const whole = ({ jackpot }: JackpotGameInfo): Jackpot => ({ kind: 'LINKED', name: '', machines: [], timestamp: 0, ...jackpot });

/** The panel beside the reels, from the first news of the machine's jackpot until that has ended. */
export async function jackpotPanel(host: Host, into: SceneNode): Promise<void> {
  const current = await host.ask(Machines.current);
  if (!current) return;
  const { machine, totalBet } = current;
  const { jackpots, feature } = host.get(jackpotRepository);
  const infoIn = (data: typeof jackpots.value) => data.getJackpotGameInfo(machine);
  const first = infoIn(await reaches(host, jackpots, (data) => infoIn(data) !== undefined))!;
  if (!isJackpotEnabledForGame(host, first)) return;
  const jackpot = whole(first);

  const isSuper = jackpot.kind === 'SUPER';
  const crown = isSuper ? await superPanel(host, into) : undefined;
  const { panel, infoBtn } = crown ?? (await linkedPanel(host, into, jackpot.name));
  panel.setTotalBet(totalBet, false);
  host.on(Machines.betChanged, (bet) => panel.setTotalBet(bet.totalBet));
  host.on(panel.isVisible.changed, (isVisible) => host.publish(Jackpots.panelVisibilityChanged, isVisible));
  host.on(panel.closed, () => host.end());
  host.on(feature.disabled, () => panel.close({ fast: true }));
  restInFreeSpins(host, panel);
  jackpots.watch(host, (data) => {
    const info = infoIn(data);
    const isOurs = info?.jackpot.id === jackpot.id;
    if (info && isOurs) host.start(() => panel.updatePools(info.jackpot.pools));
    if (!isOurs || !isGameWithJackpot(info))
      host.start(() => panel.close({ fast: !info?.jackpot.pools.every(({ status }) => status === 'CLOSED') }));
  });

  if (crown) {
    const progression = host.get(jackpotProgression);
    progression.watch(host, (now) => now && crown.showProgression(now));
    host.start((me) => updateProgression(me));
    host.on(JackpotLevelReached, async (now) => {
      const reward = progression.value?.levelReward ?? 0;
      await waitForMachineIdle(host);
      await crown.showProgressionReward(now, reward);
      await updateProgression(host, now);
    });
    // Points grow with every spin; the server tells only of new levels.
    host.on(Machines.spinStarted, ({ bet }) => {
      const { value } = progression;
      if (value) progression.value = { ...value, points: Math.min(value.pointsInLevel, value.points + bet) };
    });
  }
  const choose = async (me: Host) => changeBet(me, await askForBet(me, jackpot));
  host.on(infoBtn.tapped, () => choose(host));

  host.start(() => (host.get(Screen).isUpright ? panel.showButton() : panel.show()));
  const notes = host.get(Notes);
  if (notes.introducedJackpots.includes(jackpot.id)) return;
  await interrupt(host, { rank: 'news', in: ['GAME'] }, (me) => {
    notes.introducedJackpots = [...notes.introducedJackpots, jackpot.id];
    return choose(me);
  });
}

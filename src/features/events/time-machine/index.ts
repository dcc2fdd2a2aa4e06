import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { build, button, counted, label, progress, sceneView, states } from '../../../framework/views/view.ts';
import { MachineRightSlot, openMachine } from '../../../machine/api.ts';
import { at, clock, countdown, roughTimeWithSeconds } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { insistOn } from '../../../runtime/insist.ts';
import { Signal } from '../../../runtime/signal.ts';
import { shared } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';
import type { PageOption } from '../../../store/pages/api.ts';
import { orIfPaid } from '../../../store/rewards/api.ts';
import { purchasePaymentPageOption } from '../../../store/selling/api.ts';
import { TimeMachine } from './api.ts';
import { TimeMachinePopup } from './popup.ts';
import { batteryOf, TimeMachineCharged, TimeMachineServer, type TimeMachineState, TimeMachineTriggerType as Trigger } from './server.ts';

const Widget = sceneView('TimeTravel/sceneWidget.object', {
  open: counted(button('timeMachineBtn')),
  battery: progress('batteryProgress'),
  look: states('timeMachineStates', 'charges', 'ready'),
  time: label('leftTxt'),
});

/** Beside the reels of its machines: a battery that spins charge, and the best win, to which a full one leads back. */
async function timeMachineBesideReels(host: Host, into: SceneNode): Promise<void> {
  const { machine: machineId } = await openMachine(host);
  const stateFor = (me: Host, triggerType: number) => me.ask(TimeMachineServer.state, { machineId, triggerType });
  const battery = host.get(batteryOf({ machineId, triggerType: Trigger.NONE }));
  const first = await insistOn(host, battery.refresh());
  if (!first?.isValid) return;

  const view = await build(host, Widget, into);
  const [tick, charged] = [new Signal<number>(), new Signal<TimeMachineState>()];
  let triggerType: number = Trigger.NONE;
  let isOpen = false;
  battery.watch(host, ({ isValid, batteryProgress, savedWinAmount }) => {
    if (!isValid) return;
    view.battery.value = batteryProgress / 100;
    view.look.state = batteryProgress >= 100 && savedWinAmount > 0 ? 'ready' : 'charges';
  });
  host.on(TimeMachineCharged, ({ machineId: where, ...now }) => where === machineId && battery.set({ ...battery.value, ...now }));

  /** The server decides whether it has really elapsed; its clock may be a little behind. */
  const onTimerElapsed = shared(host, async (me) => {
    for (let pauseMs = 5000; ; pauseMs = Math.min(2 * pauseMs, minutes(5))) {
      const now = await me.attempt(stateFor(me, Trigger.TIMER | (isOpen ? triggerType : 0)));
      if (now?.isValid) battery.set(now);
      if (now?.isTimerElapsed) {
        if (isOpen) charged.emit(now);
        me.publish(TimeMachine.timerElapsed, now);
      }
      if (now && (!now.isValid || now.timerEnd > clock.now())) return;
      await me.next(at(clock.now() + pauseMs));
    }
  });
  countdown(host, {
    to: () => battery.value.timerEnd,
    tick(left) {
      view.time.text = roughTimeWithSeconds(left);
      if (left > 0) tick.emit(Math.ceil(left / 1000) * 1000 - 1000); // the last whole second reads 0
    },
    done: () => host.start(() => onTimerElapsed()),
  });

  /** Only an empty battery tells after a lost answer that the saved win is paid. */
  async function travel(session: Host): Promise<number> {
    const { savedWinAmount } = battery.value;
    const ifPaid = async () => ((await stateFor(session, Trigger.NONE)).savedWinAmount === 0 ? { rewardValue: savedWinAmount } : undefined);
    return (await orIfPaid(session.ask(TimeMachineServer.reward, { machineId }), ifPaid)).rewardValue;
  }

  /** Answers what the player wants to buy, if anything. */
  async function showPopup(me: Host, why: number): Promise<PageOption | 'CLOSE' | 'FAILED' | undefined> {
    triggerType = why;
    const before = await busy(me, (one) => stateFor(one, why));
    if (!before) return 'FAILED';
    isOpen = true;
    try {
      return await me.show(TimeMachinePopup, {
        machineId,
        state: before,
        triggerType: why,
        timeLeft: () => Math.max(0, battery.value.timerEnd - clock.now()),
        tick,
        charged,
        travel: (one) => one.wait(travel(one.get(Session)), () => one.get(wallet).confirm()),
        travelled(rewardValue) {
          triggerType |= Trigger.TIME_TRAVEL;
          host.publish(TimeMachine.rewarded, { rewardValue });
        },
      });
    } finally {
      isOpen = false;
    }
  }
  /** After a purchase it opens again, with what that has changed. */
  const visit = shared(host, async (me) => {
    for (let why: number = Trigger.NONE; ;) {
      const result = await showPopup(me, why);
      if (result === 'FAILED') return;
      const now = await me.attempt(stateFor(me, triggerType));
      if (now) {
        battery.set(now);
        me.publish(TimeMachine.closed, now);
      }
      if (typeof result !== 'object') return;
      const isBought = await purchasePaymentPageOption(me, result, 'TIME_MACHINE_BATTERY');
      why = isBought ? Trigger.PURCHASE : Trigger.NONE;
    }
  });
  host.on(view.open.tapped, () => visit());
}

export default feature({ game: [fill(MachineRightSlot, timeMachineBesideReels, 4)] });

import { clock, countdown } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Life } from '../../../runtime/life.ts';
import type { Step } from '../../../runtime/steps.ts';
import type { TeamTable } from '../team-game.ts';
import type { GlimBossState } from './state.ts';

/** Milliseconds before the end of a turn, from which on its timer trembles. */
const hurryMs = 2500;

/** What is left of the turn that the table waits for. */
export function turnTimer({ host, actions: { set, show, text } }: TeamTable) {
  let timer: Life | undefined;

  /** Counts down what is left of a turn. */
  const runTimer =
    (id: string, { timerStartedTs, wait: ms, autoClick }: GlimBossState) =>
    (): void => {
      timer?.end();
      const me = host.child();
      timer = me;
      // Not every server says when the turn has begun.
      const since = autoClick || !timerStartedTs ? clock.now() : Math.max(timerStartedTs, clock.now() - ms);
      set(id, 'calm')();
      countdown(me, {
        to: () => since + ms,
        tick(left) {
          if (left <= hurryMs) set(id, 'hurry')();
          text(`${id}_txt`, Math.ceil(left / 1000))();
        },
      });
    };
  const end = (): void => timer?.end();
  const updateTimer = (id: string, state: GlimBossState, isAwaited: boolean): Step<Host> =>
    isAwaited ? [show(id), runTimer(id, state)] : [end, show(id, false)];

  return { end, updateTimer };
}

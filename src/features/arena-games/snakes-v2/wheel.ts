import { sound } from '../../../framework/motion/motion.ts';
import { accelerated, spinWheel } from '../../../framework/motion/wheel.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { build, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { int, maybe, num } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { faceOf } from '../../../store/rewards/api.ts';
import type { BoardGameFullInfo } from '../board-games/api.ts';
import { wheelSectors } from './theme.ts';

type Segment = BoardGameFullInfo['moveBoostSegments'][number];

/** Of the whole turn, in which the wheel comes and goes. */
const restingMs = 600;
const spinSettings = {
  multiWheelSpin: maybe({
    rotationDurationMs: maybe(num),
    rotationsCount: maybe(int),
    accelerationDurationMs: maybe(num),
    brakingDurationMs: maybe(num),
  }),
};

export async function createMultiWheelSpinParams(host: Host) {
  const set = (await host.ask(gameSettings('SNAKES_V2', spinSettings)))?.multiWheelSpin;
  const { rotationDurationMs = 3500, rotationsCount = 3, accelerationDurationMs = 700, brakingDurationMs = 1575 } = set ?? {};
  return {
    rotationDurationMs: Math.max(0, rotationDurationMs - restingMs),
    rotationsCount,
    accelerationDurationMs,
    brakingDurationMs,
  };
}

/** What stands on the wheel's sectors: the server's segments again and again, and in any case the one that has won. */
export function sectorsFor(segments: readonly Segment[], multiplier: number): Segment[] {
  const isThere = segments.some((segment) => segment.multiplier === multiplier);
  const all = isThere ? segments : [{ multiplier, rewards: [] }, ...segments];
  return range(wheelSectors).map((i) => all[i % all.length]!);
}

interface Spin {
  readonly segments: readonly Segment[];
  /** By which the next roll counts. */
  readonly multiplier: number;
}
const SegmentView = sceneView('SnlV2/Arena/sceneWheelSegment.object', { text: label('segmentTxt'), icon: holder('segmentIcon') });

/** Turns the wheel until its pointer rests on the multiplier, and goes by itself. */
export const MultiWheelPopup = popup(
  'SnlV2/Arena/sceneMultiWheel.object',
  {
    wheel: holder('wheel'),
    segments: holder('segments'),
    result: states('result', 'hidden', 'shown'),
    resultText: label('resultTxt'),
  },
  async (view, { segments, multiplier }: Spin, host) => {
    const sectors = sectorsFor(segments, multiplier);
    await Promise.all(
      sectors.map(async ({ multiplier: times, rewards: [reward] }, i) => {
        const segment = await build(host, SegmentView, view.segments.children[i]);
        segment.text.text = `×${times}`;
        if (reward) await faceOf(reward)(host, segment);
      }),
    );
    const { rotationDurationMs, rotationsCount, accelerationDurationMs, brakingDurationMs } = await createMultiWheelSpinParams(host);
    await host.animate(
      spinWheel(view.wheel, {
        sectors: wheelSectors,
        stopAt: sectors.findIndex((segment) => segment.multiplier === multiplier),
        turns: rotationsCount,
        ms: rotationDurationMs,
        ease: accelerated(rotationDurationMs, accelerationDurationMs, brakingDurationMs),
        tick: () => host.start((me) => me.animate(sound('SnlV2/tick'))),
      }),
    );
    view.resultText.text = `×${multiplier}`;
    view.result.state = 'shown';
    await host.delay(restingMs + 500);
    return 'SPUN' as const;
  },
);

import { inFreeSpin, type Spin } from '../../machine/answer.ts';
import { lockPanel, unlockPanel } from '../../machine/kit/bus.ts';
import { fly } from '../../machine/kit/icons.ts';
import { playRandomSound } from '../../machine/kit/sounds.ts';
import { feature } from '../../machine/machine.ts';
import { move, play, playSound, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { money } from '../../machine/steps/money.ts';
import { par, type Step } from '../../runtime/steps.ts';
import { fakeGhost, ghostIcons, ghostsIn } from './ghosts.ts';

const featureId = 'GhostFeature';
/** The last reel is theirs for a while, from its top down. */
export const team = { hunter: 'P_4_0', portal: 'P_4_1', girl: 'P_4_2' } as const;

/** The hunter aims at this row, and his light opens the portal. */
const prepareHunterStartAnimation = (hunterIconRelativePosition: number): Step<Slot> => [
  Object.entries(team).map(([node, cell]) => move(node, cell)),
  play('hunter', `hunter_show_${hunterIconRelativePosition}`),
  par(play('girl', 'shoots_girl'), play('portal', 'shoots_portal'), playSound('portal_sound'), playRandomSound('voice_over_{0}', 2)),
  play('portal', 'idle_portal_repeat'),
];

/** After every free spin the ghosts on the reels are drawn into the portal, and leave what they have. */
export const ghostFeature = feature({
  when: inFreeSpin,
  model: (spin: Spin) => ghostsIn(spin),
  play: {
    beforeWinLines: (ghosts) =>
      ghosts.length > 0 && [
        lockPanel(featureId),
        prepareHunterStartAnimation(ghosts[0]!.line),
        par(
          fly(
            ghosts.map(({ position }) => position),
            'portal',
          ),
          ghosts.map(({ coins }) => money.add(coins)),
        ),
        Object.keys(team).map((node) => set(node, 'default')),
        unlockPanel(featureId),
      ],
  },
  takes: [fakeGhost, ...ghostIcons],
  brings: { sounds: { portal_sound: 'anticipation', voice_over_0: '546/boo', voice_over_1: '546/giggle' } },
});

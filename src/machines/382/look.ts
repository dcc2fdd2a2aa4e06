import {
  button,
  container,
  forever,
  on,
  par,
  type Place,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  visibleOnly,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { lightBehind, pickScene, placeInTriangle } from '../../machine/kit/pick-bonus.look.ts';
import { goldenWild } from '../../machine/kit/wilds.look.ts';
import { randomWildScene } from '../../machine/kit/wilds.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { captionOnRight, mainButton, present, spinsOnLeft } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { scene, shellCount } from './shells.ts';

/** As many wilds as its state says, such as "win2". */
const wildCount = (theme: string, size: number, place: Place): SourceNode => {
  const counts = [1, 2, 3];
  const show = (count: number) => par(...counts.map((each) => visible(`few_${each}`, each === count)));
  return container(
    { id: 'wild_count', ...place, size: [size * 3, size], states: { win0: show(0), win1: show(1), win2: show(2), win3: show(3) } },
    counts.map((count) =>
      row(
        { id: `few_${count}`, hidden: true, size: ['own', 'own'] },
        Array.from({ length: count }, () => sprite(`symbols/${theme}-wild`, { size: [size, size] })),
      ),
    ),
  );
};

const kind = (...kinds: readonly string[]): SourceNode =>
  container(
    {
      id: 'kind',
      y: 92,
      size: [290, 48],
      states: Object.fromEntries(kinds.map((name) => [name, par(...visibleOnly(kinds, name))])),
    },
    kinds.map((name) => text(name, 'title', { id: name, hidden: true, size: [290, 48], fontSize: 40 })),
  );

const shell = (theme: string, item: number): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [290, 330],
      ...placeInTriangle(item, shellCount, 320, 340),
      states: {
        open: [
          sound('coins'),
          par(
            on('closed', par(to({ scale: 1.25 }, 200), to({ alpha: 0 }, 200))),
            on('opened', par(to({ scale: [0.5, 1] }, 420, 'spring'), to({ alpha: [0, 1] }, 160))),
            on('light', to({ alpha: 1 }, 300)),
          ),
          wait(1300),
        ],
        left: [
          wait(700),
          par(on('closed', to({ alpha: 0 }, 200)), on('opened', to({ alpha: 1 }, 200)), to({ alpha: 0.7, scale: 0.8 }, 240)),
          wait(900),
        ],
      },
    },
    lightBehind(700, '#fff6b8'),
    halo(340, '#bff4ff', { alpha: 0.6 }),
    sprite(`${theme}/shell`, {
      id: 'closed',
      size: [250, 250],
      states: {
        wait: [wait(item * 240), forever(repeat(2, to({ angle: -6 }, 90), to({ angle: 6 }, 90)), to({ angle: 0 }, 90), wait(1500))],
      },
      state: 'wait',
    }),
    container(
      { id: 'opened', alpha: 0 },
      sprite(`${theme}/pearl`, { size: [270, 270] }),
      text('', 'shout', { id: 'value', y: -10, size: [250, 140], fontSize: 118 }),
      kind('machine_free_spins', 'machine_respins'),
      wildCount(theme, 70, { y: 150 }),
    ),
  );

/** It turns over in the air and dives in. Where it has been, there is a wild. */
const leap = (theme: string): SourceNode =>
  container(
    {
      states: {
        fall: [
          sound('spin'),
          on(
            'leaper',
            to({ alpha: 1 }),
            par(
              [to({ y: [150, -120] }, 300, 'out'), to({ y: 0 }, 260, 'in')],
              to({ x: [-190, 0] }, 560, 'linear'),
              to({ angle: [-40, 340] }, 560, 'linear'),
            ),
          ),
          sound('scatter-2'),
          par(
            on('leaper', to({ alpha: 0 }, 120)),
            on('wild', to({ visible: true }), to({ scale: [0.5, 1] }, 260, 'spring')),
            flare(420),
            burst(140),
          ),
        ],
      },
    },
    goldenWild(theme, 'wild', {}),
    flash('#8ae8ff'),
    sparks,
    sprite(`${theme}/leaper`, { id: 'leaper', size: [150, 150], alpha: 0 }),
  );

/** How many spins, and what leaps into each of them. */
const wonWithWilds = (theme: string, title: string, below: string): SourceNode =>
  present(
    theme,
    title,
    mainButton('btn_start'),
    spinsOnLeft({ caption: below }),
    wildCount(theme, 92, { x: 150, y: -36 }),
    captionOnRight('machine_in_each_spin'),
  );

export const look: Look = (theme) => ({
  scenes: {
    [scene]: pickScene(
      'machine_pick_one',
      worldStage(theme, '#6a9ad8', '#a0e8ff'),
      Array.from({ length: shellCount }, (_, item) => shell(theme, item)),
    ),
    [randomWildScene]: leap(theme),
    'slot/popups/freespins/start.object': wonWithWilds(theme, 'machine_congratulations', 'machine_free_spins'),
    'slot/popups/freespins/retrigger/scene.object': wonWithWilds(theme, 'machine_more', 'machine_more_free_spins'),
  },
});

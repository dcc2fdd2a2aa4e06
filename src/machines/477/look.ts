import {
  button,
  container,
  forever,
  full,
  type Look,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { left, lightBehind, pickScene, standsOut } from '../../machine/kit/pick-bonus.look.ts';
import { showsAndHides } from '../../machine/look/parts.ts';
import type { Look as MachineLook } from '../../machine/look/parts.ts';
import { mainButton, pair, present } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { fans, scene } from './teams.ts';

const names = ['ducks', 'frogs'] as const;
const colours = ['gold', 'teal'] as const;

const hop = (height: number) => [to({ y: -height, scaleY: 1.1 }, 120, 'out'), to({ y: 0, scaleY: 1 }, 130, 'in')];

const fan = (theme: string, team: number): SourceNode =>
  container(
    {
      id: fans[team]!,
      size: full,
      hidden: true,
      states: [
        showsAndHides,
        {
          hop: [sound('reel-stop-3', 0.5), hop(16)],
          clap: repeat(2, hop(22)),
          cheer: [
            sound(`${theme}/${team ? 'croak' : 'quack'}`),
            repeat(3, hop(38), to({ angle: 9 }, 60), to({ angle: -9 }, 90), to({ angle: 0 }, 60)),
          ],
        },
      ],
    },
    halo(190, team ? '#b8ff9a' : '#ffe87a', { alpha: 0.6 }),
    sprite(`${theme}/${names[team]}`, { size: full }),
  );

const side = (theme: string, team: number): SourceNode =>
  button(
    `item_${team}`,
    {
      x: team ? 200 : -200,
      size: [350, 400],
      upright: { x: team ? 156 : -156, scale: 0.85 },
      states: { left, chosen: [standsOut, wait(500)] },
    },
    lightBehind(840, '#fffbd0'),
    sprite(`ui/panel-${colours[team]}`, { size: full }),
    halo(340, '#ffffff', { y: -40, alpha: 0.5 }),
    sprite(`${theme}/${names[team]}`, {
      y: -44,
      size: [256, 256],
      states: { warmUp: [wait(team * 300), forever(hop(18), wait(420))] },
      state: 'warmUp',
    }),
    text(`machine_team_${team}`, 'shout', { at: 'bottom', y: -22, size: [310, 84], fontSize: 66 }),
  );

const count = (id: string, x: number, below: SourceNode): SourceNode =>
  container({ x, y: 62, size: [250, 120] }, text('', 'amount', { id, at: 'top', size: [250, 76], fontSize: 66 }), below);
const caption = (id: string, words: string, look: Look = {}) => text(words, 'title', { id, size: full, fontSize: 30, ...look });
/** Its states are called like the two words. */
const oneOrSeveral = (id: string, one: string, several: string): SourceNode =>
  container(
    {
      id,
      at: 'bottom',
      size: [250, 40],
      states: {
        [one]: [visible('one'), visible('several', false)],
        [several]: [visible('one', false), visible('several')],
      },
    },
    caption('one', `machine_${one}`),
    caption('several', `machine_${several}`, { hidden: true }),
  );

export const look: MachineLook = (theme) => ({
  around: {
    right: button(
      'btn_team',
      { size: [142, 142], narrow: { size: [84, 84] }, states: { enabled: [], disabled: [] } },
      fans.map((_, team) => fan(theme, team)),
    ),
  },
  scenes: {
    [scene]: pickScene('machine_choose_team', worldStage(theme, '#a8d8a0', '#fffbd0'), side(theme, 0), side(theme, 1)),
    'slot/popups/freespins/start@.object': present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      text('', 'shout', { id: 'txt_freeSpins', at: 'top', y: 4, size: [250, 150], fontSize: 140 }),
      text('machine_free_spins', 'title', { y: -24, size: [400, 48], fontSize: 40 }),
      pair(`${theme}-scatter`, { x: 214, y: -104, scale: 0.95 }),
      count('wild_reels_txt', -140, oneOrSeveral('wild_reels_reel_txt', 'wild_reel', 'wild_reels')),
      count('reel_arrays_txt', 140, oneOrSeveral('pitches_txt', 'pitch', 'pitches')),
    ),
  },
});

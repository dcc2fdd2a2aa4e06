import { container, forever, full, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, progressBar as bar } from '../../framework/look/parts.ts';
import { plates } from '../../machine/kit/jackpots.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { columnsOf, type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';
import { range } from '../../runtime/numbers.ts';
import { levels, tiers } from './jackpot-labels.ts';
import { flyScene, progressBar } from './super-free-spins.ts';

const moon = '#a8d8ff';
const names = Object.keys(tiers);

const rain = (reel: number) => [
  on(`shower_${reel}`, wait(70 * reel), to({ alpha: 1 }, 120), wait(560), to({ alpha: 0 }, 220)),
  ...range(4).map((i) =>
    on(`coin_${reel}_${i}`, to({ y: -60 - 90 * i }), wait(70 * reel), to({ y: 520 - 60 * i, angle: [0, 260] }, 900, 'in')),
  ),
];

export const look: Look = (theme, machine) => ({
  around: {
    // Coins rain on the reels that have woken.
    reels: container(
      {
        id: 'coinShower',
        size: full,
        acceptTouch: false,
        states: Object.fromEntries(
          range(levels).map((last) => [`sreel_${last}`, [sound('coins', 0.5), par(...range(last + 1).flatMap(rain))]]),
        ),
      },
      columnsOf(machine, (reel, place) =>
        container(
          { ...place, id: `shower_${reel}`, alpha: 0 },
          halo(260, '#ffd85a', { size: ['120%', '110%'], alpha: 0.5, blend: 'add' }),
          range(4).map((i) =>
            sprite(`fx/coin-${1 + ((reel + 2 * i) % 6)}`, {
              id: `coin_${reel}_${i}`,
              at: 'top',
              x: ((i * 37 + reel * 13) % 90) - 45,
              size: [46, 46],
            }),
          ),
        ),
      ),
    ),
    // With a label for each level of the selector.
    top: plates(names, (i) => range(levels).map((level) => i + level * names.length)),
    right: container(
      {
        id: progressBar,
        size: [168, 150],
        narrow: small,
        states: { awake: to({ tint: '#ffffff' }, 300), asleep: to({ tint: '#6a6480' }, 300) },
      },
      sprite(`${theme}/panel`, { size: full }),
      container(
        {
          id: 'SuperFSCoin',
          at: 'top',
          y: 8,
          size: [78, 78],
          states: { show: [sound('coin'), par(flare(420), burst(90), to({ scale: [1.4, 1], angle: [-180, 0] }, 420, 'spring'))] },
        },
        halo(120, moon, { alpha: 0.6 }),
        flash(moon),
        sprite(`${theme}/shuriken`, { size: full }),
        sparks,
      ),
      text('', 'amount', { id: 'value', at: 'bottom', y: -34, size: [140, 34], fontSize: 28, narrow: { y: 0 } }),
      bar('level', { at: 'bottom', y: -12, size: [140, 20], colour: 'blue', ...onlyWithRoom }),
    ),
  },
  scenes: {
    [flyScene]: container(
      { states: { show: on('star', to({ scale: [0.4, 1.2] }, 200, 'spring')) } },
      halo(120, moon),
      container(
        { id: 'star' },
        sprite(`${theme}/shuriken`, { size: [88, 88], states: { turn: forever(to({ angle: [0, 360] }, 420, 'linear')) }, state: 'turn' }),
      ),
    ),
  },
});

import { button, container, full, looks, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { idOf, jackpotsOf } from '../../machine/kit/jackpots.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { wonFreeSpins } from '../../machine/look/popups.ts';
import { lightOf, lightPatterns } from './jackpot-panel.ts';
import { counterOf } from './lobsters.ts';
import { mapButton } from './machine.ts';
import { trips } from './trips.ts';

/** The light of a win on the nets is white, that of free spins blue, and that of a pot golden. */
const tints = ['#ffffff', '#5ae0ff', '#ffd83a'];

const mapOnSmallMeter = { x: 18, y: -14, size: [48, 48] } as const;
const mapBesideMeter = { x: 80, y: 16, size: [72, 72] } as const;

export const look: Look = (theme, machine) => {
  const settings = jackpotsOf(machine);
  const lights = (tier: string) =>
    lightPatterns.map((pattern, i) =>
      sprite('ui/reel-light', {
        id: lightOf(pattern, idOf(tier, settings)),
        size: full,
        margin: -8,
        tint: tints[i]!,
        alpha: 0,
        states: { win: [sound('scatter-3'), repeat(3 + i, to({ alpha: 1 }, 110), to({ alpha: 0.2 }, 110)), to({ alpha: 0 }, 160)] },
      }),
    );
  /** In front of the reels, which darken while it counts. */
  const counter = (field: number) =>
    container(
      {
        id: counterOf(field),
        at: 'bottom right',
        x: -34,
        y: 46,
        size: [116, 48],
        upright: { y: 35, size: [100, 37] },
        hidden: true,
        states: {
          show: [to({ visible: true }), to({ scale: [0.4, 1] }, 240, 'spring')],
          hide: to({ visible: false }),
          win: [
            sound('win-3'),
            par(flare(800), burst(150, 700), on('count', to({ scale: 1.6 }, 260), to({ scale: 1 }, 420, 'spring'))),
            wait(200),
          ],
        },
      },
      flash('#ff9a5a'),
      container(
        { id: 'count', size: full },
        sprite('ui/meter-red', { size: full }),
        sprite(`symbols/${theme}-1`, { at: 'left', x: -10, size: [56, 56] }),
        text('', 'amount', { id: 'txt_count', at: 'right', x: -14, size: [44, 44], fontSize: 38 }),
      ),
      sparks,
    );
  return {
    around: {
      inside: {
        ...Object.fromEntries(machine.fields!.map((_, field) => [`winLine_holder_${field}`, counter(field)])),
        ...Object.fromEntries(Object.keys(settings.tiers).map((tier) => [`jackpot_${tier}`, lights(tier)])),
        meter_catch: button(
          mapButton,
          {
            at: 'top right',
            x: 6,
            y: -46,
            size: [56, 56],
            states: { enabled: to({ brightness: 1 }), disabled: to({ brightness: 0.7 }) },
            narrow: mapOnSmallMeter,
            upright: mapBesideMeter,
          },
          sprite('ui/round-blue', { size: full }),
          sprite(`${theme}/map`, { size: ['61%', '61%'] }),
        ),
      },
    },
    scenes: {
      [flyIconScene]: flyingIcon(`symbols/${theme}-pearl`, '#d8f4ff'),
      'slot/popups/freespins/start@.object': wonFreeSpins(
        theme,
        'machine_congratulations',
        'machine_free_spins',
        looks(
          { id: 'wild_count', at: 'bottom', y: -28, size: ['100%', 32] },
          Object.fromEntries(
            trips.map(({ wilds }) => [`wilds_${wilds}`, text(`lobster_wilds_${wilds}`, 'body', { size: full, fontSize: 25 })]),
          ),
        ),
      ),
    },
  };
};

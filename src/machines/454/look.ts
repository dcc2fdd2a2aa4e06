import { column, container, full, looks, on, par, repeat, row, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import { coinGrabIntro } from '../../machine/kit/coin-grab.look.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { likeSymbol, type Look, onlyWithRoom, pictureOfIcon, widget, widgetAmount, widgetCaption } from '../../machine/look/parts.ts';
import { amountBehind, hint, moreFreeSpins, total, wonFreeSpins } from '../../machine/look/popups.ts';
import { wildIcons } from './icons.ts';
import { holder, scene } from './wild-blink.ts';

const number = (id: string, x: number) => widgetAmount({ id, x, y: 0, size: [40, 32], fontSize: 27 });

export const look: Look = (theme, machine) => ({
  around: {
    left: widget(
      'milestones',
      theme,
      'symbols/wild',
      { size: [168, 112], upright: { size: [168, 104] } },
      looks(
        { id: 'progressive', size: full },
        {
          default: container(
            { size: full },
            widgetCaption('machine_meter_progressive'),
            number('progress_current_count', -32),
            row(
              { at: 'bottom', y: -12, size: ['own', 22], gap: 6, ...onlyWithRoom },
              text('machine_until_star', 'caption', { fontSize: 19 }),
              text('', 'amount', { id: 'progress_left_count', fontSize: 20 }),
            ),
          ),
          completed: container(
            { size: full },
            sprite('ui/star', { at: 'top right', x: -34, y: 10, size: [40, 40], ...onlyWithRoom }),
            number('finished_count', -32),
            text('machine_all_stars', 'caption', { at: 'bottom', y: -12, size: [144, 20], fontSize: 19, ...onlyWithRoom }),
          ),
        },
      ),
    ),
    reels: container({ id: holder }),
  },
  scenes: {
    'bonus/intro/scene.object': coinGrabIntro(theme),
    'slot/popups/freespins/start.object': wonFreeSpins(
      theme,
      'machine_congratulations',
      'machine_free_spins',
      hint('machine_wilds_make_stars'),
    ),
    'slot/popups/freespins/invoker_retrigger.object': moreFreeSpins(theme),
    'slot/popups/freespins/win.object': total(
      theme,
      'machine_well_done',
      `${theme}-1`,
      column(
        { at: 'bottom', y: -38, size: ['own', 'own'], gap: 0 },
        amountBehind('machine_free_spins', 'txt_freeSpins'),
        amountBehind('machine_meter_progressive', 'txt_wild'),
      ),
    ),
    /** It steps out of its reel into the light. */
    [scene]: container(
      {},
      wildIcons.map((icon) =>
        container(
          {
            id: `icon_${icon}`,
            ...likeSymbol,
            hidden: true,
            states: {
              static: to({ visible: true, scale: 1, angle: 0 }),
              show: [
                sound('scatter-1', 0.6),
                par(flare(520), on(`spot_${icon}`, to({ alpha: 1 }, 120), wait(260), to({ alpha: 0 }, 140)), [
                  to({ scale: 1.3 }, 140),
                  repeat(2, to({ angle: -7 }, 60), to({ angle: 7 }, 60)),
                  to({ scale: 1, angle: 0 }, 160),
                ]),
              ],
              default: to({ visible: false }),
            },
          },
          container({ id: `spot_${icon}`, alpha: 0 }, rays(260, '#ffe46a', { turnMs: 3000 })),
          flash(),
          sprite(`symbols/${pictureOfIcon(machine, icon)}`),
        ),
      ),
    ),
  },
});

import { par, sound, type SourceNode, text, to, wait } from '../../engine/scenes/source.ts';
import { progressBar } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../look/light.ts';
import { onlyWithRoom, popsUp, widget } from '../look/parts.ts';
import { missionWidget as id } from './missions.ts';

/** What a machine with `missionsOf` shows beside its reels. */
export const missionWidget = (theme: string, picture: string, light: string): SourceNode =>
  widget(
    id,
    theme,
    picture,
    {
      size: [168, 134],
      hidden: true,
      states: [
        popsUp,
        {
          grow: [sound('coin'), to({ scale: 1.1 }, 100), to({ scale: 1 }, 200, 'spring')],
          win: [sound('win-3'), par(flare(900), burst(150), [to({ scale: 1.3 }, 380, 'spring'), wait(400), to({ scale: 1 }, 300)])],
        },
      ],
    },
    text('', 'amount', { id: 'value', at: 'top right', x: -12, y: 24, size: [82, 38], fontSize: 32, narrow: { at: 'bottom', x: 0, y: 0 } }),
    progressBar('level', { at: 'bottom', y: -40, size: [140, 18], colour: 'gold', ...onlyWithRoom }),
    text('', 'label', { id: 'prize', at: 'bottom', y: -9, size: [140, 28], fontSize: 24, ...onlyWithRoom }),
    flash(light),
    sparks,
  );

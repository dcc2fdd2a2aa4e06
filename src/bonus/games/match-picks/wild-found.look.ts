import { type Child, container, full, looks, on, par, sound, type SourceNode, sprite, text, to } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { cover, floating } from '../../../framework/look/parts.ts';
import { beams, glow, moment } from '../../look/moment.ts';

/** A node that shows one of these pictures, by the state of its name. */
export const oneOf = (id: string, size: number, pictures: Readonly<Record<string, string>>): SourceNode =>
  looks(
    { id, size: [size, size] },
    Object.fromEntries(Object.entries(pictures).map(([name, picture]) => [name, sprite(picture, { size: full })])),
  );

/** An icon steps into the light, and is wild from now on: the node `wild`, whose `wonIcon` shows it. */
export const wildFound = (
  { icons, ground, tint }: { readonly icons: Readonly<Record<string, string>>; readonly ground: string; readonly tint: string },
  below: Child,
): SourceNode =>
  container(
    {
      id: 'wild',
      hidden: true,
      states: {
        show: [
          to({ visible: true }),
          sound('big-win'),
          par(to({ alpha: [0, 1] }, 200), on('wonIcon', to({ scale: [0.2, 1], angle: [-60, 0] }, 700, 'spring'))),
        ],
        hide: [to({ alpha: 0 }, 180, 'in'), to({ visible: false })],
      },
    },
    cover(ground),
    beams(tint, 0.6),
    glow(900, tint),
    container(
      moment.page,
      container({ ...moment.hero, ...floating(8) }, oneOf('wonIcon', 290, icons)),
      text('match_is_wild', 'shout', moment.title),
      below,
      captionButton('btn_close', 'bonus_continue', moment.button),
    ),
  );

import { type Child, column, container, type Look, on, par, repeat, type SourceNode, text, to } from '../../../engine/scenes/source.ts';
import { captionButton, type CaptionLook } from '../../../framework/look/buttons.ts';
import { finale, type FinaleLook, opening, tallSafeRoom, world } from '../../look/parts.ts';

/** A wheel's scene: its world, what stands in it, and the end. `opens` spring up one after the other. */
export const wheelScene = (
  { assets, opens, end }: { readonly assets: string; readonly opens: readonly string[]; readonly end: Omit<FinaleLook, 'hero'> },
  ...children: Child[]
): SourceNode =>
  container(
    { id: 'game', states: opening(...opens) },
    world(assets),
    container(tallSafeRoom, children),
    finale({ hero: `${assets}/hero`, ...end }),
  );

export const spinButton = (id: string, look: CaptionLook = {}): SourceNode =>
  captionButton(id, 'wheel_spin', {
    size: [280, 100],
    touchable: false,
    states: {
      up: [to({ brightness: 1 }), repeat(Infinity, to({ scale: 1.05 }, 520), to({ scale: 1 }, 520))],
      dis: to({ brightness: 0.6, scale: 1 }, 120),
    },
    ...look,
  });

/** Title, whatever the game tells, and the button, beside the wheel or below it. */
export const side = (title: string, look: Look, ...children: Child[]): SourceNode =>
  column(
    { id: 'side', gap: 22, size: [420, 'own'], ...look },
    text(title, 'shout', { size: [420, 170], fontSize: 70, wrap: true }),
    children,
  );

/** Something that is seen for a moment in the middle, before the win is told. */
export const passing = (id: string, ...children: Child[]): SourceNode =>
  container(
    {
      id,
      hidden: true,
      states: {
        default: to({ visible: false }),
        win: [
          to({ visible: true }),
          par(to({ alpha: [0, 1] }, 160), on(`${id}Thing`, to({ scale: [0.2, 1.25], angle: [-30, 0] }, 620, 'spring'))),
          to({ alpha: 0 }, 260, 'in'),
        ],
      },
    },
    container({ id: `${id}Thing` }, children),
  );

import { container, full, looks, type SourceNode, sprite, to, visible } from '../../../engine/scenes/source.ts';
import { type Modification, modifications } from './cards.ts';

/** The back of a card, and below it a front for each thing that it may do to the wheel. */
export const cardSides = (assets: string, id: number, caption: (name: Modification) => SourceNode): SourceNode[] => [
  sprite(`${assets}/back`, { id: `back_${id}`, size: full }),
  container(
    { id: `front_${id}`, hidden: true },
    looks(
      { id: `face_${id}` },
      Object.fromEntries(
        modifications.map((name) => [name, container({}, sprite(`${assets}/front-${name}`, { size: full }), caption(name))]),
      ),
    ),
  ),
];

/** Such a card shows its front, or its back again. */
export const turned = (id: number, isOpen = true) => [
  to({ scaleX: 0 }, 120, 'in'),
  visible(`back_${id}`, !isOpen),
  visible(`front_${id}`, isOpen),
  to({ scaleX: 1 }, 260, 'spring'),
];

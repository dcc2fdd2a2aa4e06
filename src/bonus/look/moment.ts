/**
 * The page of a great moment: a beginning, an announcement, an end. Each of these looks is the place of one part of it, which a scene
 * may change: `text('dice', 'shout', moment.title)`. Lying, the page is 640 high. Upright it is twice as high, and so are its parts.
 */

import type { Look, SourceNode, TextLook } from '../../engine/scenes/source.ts';
import type { CaptionLook } from '../../framework/look/buttons.ts';
import { halo, rays } from '../../framework/look/parts.ts';

/** From the middle of the upright page to that of its hero. */
const heroY = -345;

export const moment = {
  page: { size: [740, 640], fit: 0.95, upright: { size: [720, 1330] } },
  hero: { at: 'top', size: [290, 290], upright: { y: 20, scale: 2 } },
  /** One line, and upright two. */
  title: { y: 48, size: [720, 120], fontSize: 88, wrap: true, upright: { y: 115, scale: 1.5, size: [460, 220] } },
  /** Over a title or an amount that matters more. */
  subtitle: { y: 22, size: [700, 64], fontSize: 54, upright: { y: 40, scale: 1.4, size: [490, 70] } },
  ribbon: { y: 26, size: [700, 96], upright: { y: 60, scale: 1.4, size: [490, 96] } },
  hint: { y: 134, size: [710, 42], fontSize: 30, wrap: true, upright: { y: 350, scale: 1.5, size: [450, 90] } },
  amount: { y: 136, size: [700, 104], fontSize: 92, upright: { y: 290, scale: 1.75, size: [380, 104] } },
  button: { at: 'bottom', size: [310, 96], touchable: false, upright: { y: -40, scale: 1.4 } },
} as const satisfies Record<string, Look & TextLook & CaptionLook>;

/** What shines behind the hero: beams to the corners of any screen, and a halo. */
export const beams = (tint: string, alpha = 0.5): SourceNode => rays(1600, tint, { alpha, upright: { y: heroY, scale: 1.6 } });
export const glow = (size: number, tint: string, alpha = 0.8): SourceNode => halo(size, tint, { alpha, upright: { y: heroY, scale: 1.4 } });

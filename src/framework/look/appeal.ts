import { type Child, column, container, full, type SourceNode, text } from '../../engine/scenes/source.ts';
import { themedFrame } from './arena.ts';
import { closeButton } from './buttons.ts';
import { floating, halo, rays } from './parts.ts';
import { arriving } from './popups.ts';
import type { Theme } from './theme.ts';

export interface AppealLook {
  readonly theme: Theme;
  /** In a box of 360 × 360. */
  readonly hero: SourceNode;
  /** Texts or their keys; code writes them through `firstTitleTxt`, `secondTitleTxt` and `bodyTxt`. */
  readonly title: readonly [string, string];
  readonly body: string;
}

/** Asks the player for something: a hero breaks through the frame, beside two lines, a sentence and up to two buttons of 420. */
export const appeal = ({ theme, hero, title: [first, second], body }: AppealLook, ...below: Child[]): SourceNode =>
  container(
    { size: [820, 500], x: 24, fit: 0.9, states: arriving('hero', 'content'), upright: { size: [600, 700], x: 0, y: 70 } },
    themedFrame(theme, rays(900, theme.glow, { x: -270, alpha: 0.22, upright: { x: 0, y: -300 } })),
    container(
      { id: 'hero', at: 'left', x: -54, size: [360, 360], upright: { at: 'top', x: 0, y: -170 } },
      halo(520, theme.glow, { alpha: 0.55 }),
      container({ size: full, ...floating(8) }, hero),
    ),
    column(
      { id: 'content', at: 'right', x: -44, gap: 8, size: [460, 'own'], upright: { at: 'middle', x: 0, y: 84 } },
      text(first, 'label', { id: 'firstTitleTxt', size: [440, 46], fontSize: 40 }),
      text(second, 'amount', { id: 'secondTitleTxt', size: [460, 72], fontSize: 66 }),
      text(body, 'body', { id: 'bodyTxt', wrap: true, size: [450, 104], align: 'middle', fontSize: 23 }),
      below,
    ),
    closeButton(),
  );

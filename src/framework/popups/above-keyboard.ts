import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';

/** Units that stay free between a field and the keyboard. */
const gap = 24;

/** The popup makes way for the keyboard on the screen as far as its field needs it. */
export function stayAboveKeyboard(host: Host, popup: SceneNode, field: SceneNode): void {
  const home = popup.y;
  const { keyboard, screen } = host.get(Game);
  host.on(keyboard.covered, (units) => {
    popup.y = home;
    const { y, height } = field.bounds();
    popup.y = home - (units > 0 ? Math.max(0, y + height + gap - (screen.height - units)) : 0);
  });
}

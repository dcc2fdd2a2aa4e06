import { Game } from '../../engine/game/game.ts';
import { FieldNode } from '../../engine/input/field.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';

/** Units that stay free between a field and the keyboard. */
const gap = 24;

/** The popup makes way for the keyboard on the screen as far as the field needs it in which the player types. */
export function stayAboveKeyboard(host: Host, popup: SceneNode, ...fields: readonly [SceneNode, ...SceneNode[]]): void {
  const home = { x: popup.x, y: popup.y };
  const { keyboard, screen } = host.get(Game);
  host.on(keyboard.covered, (units) => {
    Object.assign(popup, home);
    const field = fields.find((one) => one instanceof FieldNode && one.isTyping) ?? fields[0];
    const { y, height } = field.bounds();
    const lift = y + height + gap - (screen.height - units);
    if (units > 0 && lift > 0) raise(popup, lift);
  });
}

/** By units of the screen. What only lies is turned on an upright phone, so up is sideways there. */
function raise(node: SceneNode, units: number): void {
  const parent = node.parent!;
  const { x, y } = parent.toScreen(node);
  Object.assign(node, parent.fromScreen({ x, y: y - units }));
}

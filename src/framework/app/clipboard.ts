import { Game } from '../../engine/game/game.ts';
import type { FieldNode } from '../../engine/input/field.ts';
import type { Host } from '../../runtime/host.ts';

/** Whether it worked: browsers refuse when the touch is too long ago, or the player looks elsewhere. */
export const copyText = (host: Host, text: string): Promise<boolean> =>
  host.wait(
    host
      .get(Game)
      .device.setText(text)
      .then(
        () => true,
        () => false,
      ),
  );

/** Puts what the player has copied where the cursor stands. Nothing if there is none, or if it can't be read. */
async function pasteText(host: Host, field: FieldNode, tidied = (text: string) => text): Promise<void> {
  const copied = await host.attempt(host.get(Game).device.getText());
  const { text, cursorPosition: at, maxLength } = field;
  const room = maxLength > 0 ? maxLength - text.length : Infinity;
  const pasted = tidied(copied ?? '').slice(0, Math.max(0, room));
  if (!pasted) return;
  field.text = text.slice(0, at) + pasted + text.slice(at);
  field.cursorPosition = at + pasted.length;
  field.changed.emit(field.text);
}

/** Phones have no keys to paste with, so a finger that rests on the field does it. */
export const pasteOnLongTap = (host: Host, field: FieldNode, tidied?: (text: string) => string): void =>
  void host.on(field.held, () => pasteText(host, field, tidied));

/** Where the player writes, chooses a sticker, and asks the clan for something. */

import { pasteOnLongTap } from '../../../framework/app/clipboard.ts';
import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { rows } from '../../../framework/views/rows.ts';
import { back } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { type WallTrade, wallTrades } from './api.ts';
import type { Sender } from './sending.ts';
import { WallMessageReceived } from './server.ts';
import { inAllowedSymbols, WallSettings } from './settings.ts';
import { stickers } from './sticker-names.ts';
import { openTrades, openWallTradeFeature } from './trades.ts';
import { AskView, StickerView, type WallView } from './view.ts';

/**
 * Every change of the text passes through `follow`, which strips symbols that aren't allowed and
 * sets the send button. Sending empties the field at once and puts the text back if it fails.
 */
function textInput(host: Host, { root, input, send }: WallView, { say }: Sender): void {
  input.maxLength = host.get(WallSettings).WALL_MAX_MESSAGE_LENGHT_CHAR;
  stayAboveKeyboard(host, root, input);
  pasteOnLongTap(host, input, inAllowedSymbols);

  const follow = () => {
    const allowed = inAllowedSymbols(input.text);
    if (allowed !== input.text) {
      // Filtering only what stands before the cursor tells how far it moves. With `#` not allowed,
      // `ab#c` and the cursor at 3 leave `ab`, so it goes to 2.
      const cursor = inAllowedSymbols(input.text.slice(0, input.cursorPosition)).length;
      input.text = allowed;
      input.cursorPosition = cursor;
    }
    // Spaces alone don't count as text, just as `sendText` trims before it decides.
    send.enabled = input.text.trim() !== '';
  };
  const write = (text: string) => {
    input.text = text;
    follow();
  };
  host.on(input.changed, follow);
  follow();

  /** What is back in the field, since nobody has said that it arrived. */
  let unanswered = '';
  async function sendText(): Promise<void> {
    const text = input.text.trim();
    if (!text) return;
    // Emptied before the wait, so a second Enter meanwhile finds nothing to send.
    write('');
    let isSent = false;
    try {
      isSent = await say({ text, stickerId: '' });
    } finally {
      // This also runs when `say` throws. Text that the player has begun meanwhile is left alone,
      // and a closed wall is not touched.
      if (!isSent && !host.ended && !input.text) write((unanswered = text)); // so that they can try again
    }
  }
  const { userId } = host.get(IGameSession);
  host.on(WallMessageReceived, ({ message: { user, text } }) => {
    // It has arrived after all, and the player would send it twice.
    if (user?.userId === userId && text === unanswered && text === input.text) write('');
  });
  host.on(send.tapped, sendText);
  host.on(input.entered, () => {
    // An async function runs up to its first wait at once, so the field is already empty when
    // typing goes on.
    const sent = sendText();
    input.type(); // who has pressed Enter goes on writing
    return sent;
  });
}

export function composer(host: Host, view: WallView, sender: Sender): void {
  textInput(host, view, sender);

  const isOpen = new Observable(false);
  host.on(view.openExtras.tapped, () => void (isOpen.value = !isOpen.value));
  const pictures = rows(host, view.stickers, StickerView, (row, { id }: { id: string }) => {
    row.picture.picture = `Wall/Stickers/${id}`;
  });
  isOpen.watch(host, (open) => {
    view.extras.state = open ? 'open' : 'closed';
    // Stickers are filled in only on opening; closing leaves the rows as they are.
    if (open) pictures.show(stickers.map((id) => ({ id })));
  });
  // Back closes the extras only while they are open.
  stateSwitch(host, isOpen, (me, open) => open && me.on(back, () => void (isOpen.value = false)));
  host.on(pictures.tapped, ([, { id: stickerId }]) => {
    isOpen.value = false;
    return sender.say({ text: '', stickerId });
  });

  const asks = rows(host, view.asks, AskView, (row, { trade }: { id: string; trade: WallTrade }, me) => {
    row.name.text = words(me, `wall_ask_for_${trade.name}`);
  });
  // The trade's feature serves as the row's id, and the list is built anew whenever the known
  // trades change.
  host.get(wallTrades).watch(host, () => asks.show(openTrades(host).map((trade) => ({ id: trade.feature, trade }))));
  host.on(asks.tapped, ([, { trade }]) => {
    isOpen.value = false;
    return openWallTradeFeature(host, trade.feature);
  });
}

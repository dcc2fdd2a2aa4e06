import { stayAboveKeyboard } from '../../framework/popups/above-keyboard.ts';
import { popup } from '../../framework/popups/popup.ts';
import { button, closes, counted, field, holder, label } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { startMainFlow } from './redeem.ts';

const shortestCode = 4;

const CodePopup = popup(
  'ExternalGiftCards/sceneEnterCode@.object',
  {
    popup: holder('enterCode'),
    code: field('codeField'),
    hint: label('codeHintTxt'),
    redeem: counted(button('redeemBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, typed: string, host) => {
    stayAboveKeyboard(host, view.popup, view.code);
    const isComplete = () => view.code.text.trim().length >= shortestCode;
    view.code.hint = words(host, 'giftCards_hint');
    view.code.text = typed;
    view.redeem.enabled = isComplete();
    host.on(view.code.changed, () => void (view.redeem.enabled = isComplete()));
    for (;;) {
      await host.choice({ entered: view.code.entered, tapped: view.redeem.tapped });
      if (isComplete()) return { code: view.code.text.trim().toUpperCase() };
    }
  },
);
CodePopup.example = '';

/** Asks for the code that stands on a card, until one is right or the player gives up. */
export async function enterCode(host: Host): Promise<void> {
  for (let typed = ''; ;) {
    const answer = await host.show(CodePopup, typed);
    if (typeof answer !== 'object' || (await startMainFlow(host, answer.code))) return;
    typed = answer.code;
  }
}

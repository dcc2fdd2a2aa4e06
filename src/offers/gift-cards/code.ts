import { popup } from '../../framework/popups/popup.ts';
import { button, closes, counted, field, label } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { startMainFlow } from './redeem.ts';

const shortestCode = 4;

const CodePopup = popup(
  'ExternalGiftCards/sceneEnterCode@.object',
  {
    code: field('codeField'),
    hint: label('codeHintTxt'),
    redeem: counted(button('redeemBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, _: void, host) => {
    const isComplete = () => view.code.text.trim().length >= shortestCode;
    view.code.hint = words(host, 'giftCards_hint');
    view.redeem.enabled = false;
    host.on(view.code.changed, () => void (view.redeem.enabled = isComplete()));
    for (;;) {
      await host.choice({ entered: view.code.entered, tapped: view.redeem.tapped });
      if (isComplete()) return { code: view.code.text.trim().toUpperCase() };
    }
  },
);

/** Asks for the code that stands on a card. */
export async function enterCode(host: Host): Promise<void> {
  const answer = await host.show(CodePopup);
  if (typeof answer === 'object') await startMainFlow(host, answer.code);
}

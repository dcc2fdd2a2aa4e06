/*
 * Asks the player in a modal dialog how a test purchase shall end, and gives the till that answer.
 * The dialog is built anew for each bill, filled from its fields and removed once it closes.
 * `pageCounter` hands this to the stores together with a crash that reloads the page.
 */
import type { Counter } from './stores.ts';
import type { Bill, Outcome } from './till.ts';

const english = {
  title: 'stand-in',
  note: 'This is a test purchase. No money moves.',
  happens: 'What happens',
  success: 'It is paid',
  error: 'The card is declined',
  pending: 'It is paid 10 seconds later',
  crash: 'It is paid, the app crashes',
  cancel: 'Cancel',
  pay: 'Pay nothing',
};
/**
 * Typed after the English texts, so a text added there but missing here does not compile.
 */
const german: typeof english = {
  title: 'nachgestellt',
  note: 'Das ist ein Testkauf. Es fließt kein Geld.',
  happens: 'Was passiert',
  success: 'Er wird bezahlt',
  error: 'Die Karte wird abgelehnt',
  pending: 'Er wird 10 Sekunden später bezahlt',
  crash: 'Er wird bezahlt, die App stürzt ab',
  cancel: 'Abbrechen',
  pay: 'Nichts bezahlen',
};

/**
 * The form closes the dialog by itself and leaves the value of the pressed button in
 * `returnValue`. The values of the options are outcomes as the till knows them.
 */
const markup = (say: typeof english) => `
  <style>
    #purchase-sheet { box-sizing: border-box; width: min(24em, 92vw); padding: 1.3em; border: 0; border-radius: 1.2em; background: #fff;
      color: #1c1a28; font: 400 min(18px, 4.4vh, 4.4vw) system-ui; text-align: left; box-shadow: 0 1em 3em #0009 }
    #purchase-sheet::backdrop { background: #0007 }
    #purchase-sheet form { display: grid; grid-template-columns: minmax(0, 1fr); gap: 0.8em; font: inherit }
    #purchase-sheet p { display: flex; justify-content: space-between; align-items: center; gap: 1em; margin: 0 }
    #purchase-sheet mark { padding: 0.6em 0.8em; border-radius: 0.6em; background: #fff3c4; font-weight: 600 }
    #purchase-sheet select { flex: 1; min-width: 0; padding: 0.3em; font: inherit }
    #purchase-sheet button { flex: 1; padding: 0.7em; border: 0; border-radius: 2em; background: #e8e6f0; color: inherit; font: inherit; font-weight: 700 }
    #purchase-sheet button[value='pay'] { background: #1a6fe0; color: #fff }
  </style>
  <form method="dialog">
    <p><b data-shows="store"></b> ${say.title}</p>
    <mark>${say.note}</mark>
    <p><span data-shows="productId"></span><b data-shows="price"></b></p>
    <p>
      <label for="purchase-outcome">${say.happens}</label>
      <select id="purchase-outcome">
        ${(['success', 'error', 'pending', 'crash'] as const).map((outcome) => `<option value="${outcome}">${say[outcome]}</option>`).join('')}
      </select>
    </p>
    <p><button value="cancel">${say.cancel}</button><button value="pay" autofocus>${say.pay}</button></p>
  </form>`;

/** The store's own question, over the page. */
function showSheet(bill: Bill): Promise<Outcome> {
  const sheet = Object.assign(document.createElement('dialog'), {
    id: 'purchase-sheet',
    innerHTML: markup(bill.language === 'de' ? german : english),
  });
  // Each marked node names the field of the bill it shows. The fields go in as text, so characters
  // such as `<` in them are not read as markup.
  for (const node of sheet.querySelectorAll<HTMLElement>('[data-shows]'))
    node.textContent = bill[node.dataset['shows'] as keyof Bill] ?? '';
  // The dialog has to be in the document first, or `showModal` throws.
  document.body.append(sheet);
  sheet.showModal();
  return new Promise((answer) =>
    sheet.addEventListener('close', () => {
      // The choice counts only with the pay button: `pending` chosen and paid gives `pending`, but
      // cancelling gives `cancel` whatever is selected. Closing with Escape presses no button and
      // cancels too.
      answer(sheet.returnValue === 'pay' ? (sheet.querySelector('select')!.value as Outcome) : 'cancel');
      sheet.remove();
    }),
  );
}

export const pageCounter: Counter = { showSheet, crash: () => location.reload() };

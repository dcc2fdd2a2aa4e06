import type { Counter } from './stores.ts';
import type { Bill, Outcome } from './till.ts';

const markup = `
  <style>
    #purchase-sheet { width: min(22em, 86vw); padding: 1.3em; border: 0; border-radius: 1.2em; background: #fff; color: #1c1a28;
      font: 400 min(18px, 4.4vh) system-ui; text-align: left; box-shadow: 0 1em 3em #0009 }
    #purchase-sheet::backdrop { background: #0007 }
    #purchase-sheet form { display: grid; gap: 0.8em; font: inherit }
    #purchase-sheet p { display: flex; justify-content: space-between; align-items: center; gap: 1em; margin: 0 }
    #purchase-sheet mark { padding: 0.6em 0.8em; border-radius: 0.6em; background: #fff3c4; font-weight: 600 }
    #purchase-sheet select { padding: 0.3em; font: inherit }
    #purchase-sheet button { flex: 1; padding: 0.7em; border: 0; border-radius: 2em; background: #e8e6f0; color: inherit; font: inherit; font-weight: 700 }
    #purchase-sheet button[value='pay'] { background: #1a6fe0; color: #fff }
  </style>
  <form method="dialog">
    <p><b data-shows="store"></b> stand-in</p>
    <mark>This is a test purchase. No money moves.</mark>
    <p><span data-shows="productId"></span><b data-shows="price"></b></p>
    <p>
      <label for="purchase-outcome">What happens</label>
      <select id="purchase-outcome">
        <option value="success">It is paid</option>
        <option value="error">The card is declined</option>
        <option value="pending">It is paid 10 seconds later</option>
        <option value="crash">It is paid, the app crashes</option>
      </select>
    </p>
    <p><button value="cancel">Cancel</button><button value="pay" autofocus>Pay nothing</button></p>
  </form>`;

/** The store's own question, over the page. */
function showSheet(bill: Bill): Promise<Outcome> {
  const sheet = Object.assign(document.createElement('dialog'), { id: 'purchase-sheet', innerHTML: markup });
  for (const node of sheet.querySelectorAll<HTMLElement>('[data-shows]')) node.textContent = bill[node.dataset['shows'] as keyof Bill];
  document.body.append(sheet);
  sheet.showModal();
  return new Promise((answer) =>
    sheet.addEventListener('close', () => {
      answer(sheet.returnValue === 'pay' ? (sheet.querySelector('select')!.value as Outcome) : 'cancel');
      sheet.remove();
    }),
  );
}

export const pageCounter: Counter = { showSheet, crash: () => location.reload() };

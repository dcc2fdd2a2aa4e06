/** The game on the web: `/web.html?edition=site`, `guest`, `pwa` or `canvas`. */
import type { Market } from '../../src/host/editions.ts';
import { describePage } from './edition.ts';

describePage((new URLSearchParams(location.search).get('edition') ?? 'guest') as Market);

const trouble = document.querySelector('dialog')!;
window.showClientErrorPopup = () => trouble.open || trouble.showModal();
const { startPage } = await import('../../src/host/web.ts');
startPage().catch((error: unknown) => {
  window.showClientErrorPopup!(error);
  throw error;
});

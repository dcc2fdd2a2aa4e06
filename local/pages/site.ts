/** The game on a real website. What the site knows of its visitor, it writes into `app_vars` before this runs. */
import { editions, type Market } from '../../src/host/editions.ts';
import { describePage } from './edition.ts';

try {
  const market = (document.documentElement.dataset['edition'] ?? 'guest') as Market;
  if (editions[market]?.platform !== 'web') throw new Error(`There is no edition "${market}" on the web.`);
  describePage(market);
  const { startPage } = await import('../../src/startup/web.ts');
  await startPage();
} catch (error) {
  window.showClientErrorPopup!(error);
  throw error;
}

/** The game on a real website. What the site knows of its visitor, it writes into `app_vars` before this runs. */

import type { Market } from '../../src/native/editions.ts';
import { playOnPage } from './edition.ts';

await playOnPage((document.documentElement.dataset['edition'] ?? 'guest') as Market);

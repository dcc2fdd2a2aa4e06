import { openPage } from './gallery/page.ts';
import { screens } from './gallery/screens.ts';

/** Popups, lists, tooltips and flights: `/?screen=screens`, in German with `&language=de`. */
await openPage(screens);

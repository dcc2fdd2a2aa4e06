/** Stickers: a set of its own for some weeks, in which each new one counts. */

import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Stickers } from './api.ts';
import { showReceived, stickersCame } from './received.ts';
import { openActiveSet } from './set-screen.ts';

export default feature({ always: [answer(Stickers, { openActiveSet, showReceived, stickersCame })] });

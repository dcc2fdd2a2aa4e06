import { request, topic } from '../../../runtime/bus.ts';

export const Stickers = topic('GB.Stickers', {
  /** Is told from where, and answers whether the set could be opened. */
  openActiveSet: request<string, boolean>('OpenActiveStickersSet', false),
});

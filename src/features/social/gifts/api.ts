import { request, topic } from '../../../runtime/bus.ts';

export const Gifts = topic('GB.Gifts', { openPopup: request('OpenGiftsPopup') });

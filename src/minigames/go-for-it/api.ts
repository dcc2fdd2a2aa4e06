import { request, topic } from '../../runtime/bus.ts';

export const GoForIt = topic('GO_4_IT', { open: request('OPEN_GO_4_IT') });

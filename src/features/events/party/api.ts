import { request, topic } from '../../../runtime/bus.ts';

export const Party = topic('GB.Mwp', { openArena: request<{ source: string }>('OpenMwpArena') });

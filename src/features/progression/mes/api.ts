import { request, topic } from '../../../runtime/bus.ts';

/** An event whose missions bring tokens, and whose milestones pay for them. */
export const Mes = topic('GB.Mes', { openArena: request<{ energyType: string; source: string }>('OpenMesArena') });

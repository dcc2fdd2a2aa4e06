import { request, topic } from '../../../runtime/bus.ts';

export const Party = topic('GB.Mwp', {
  openArena: request<{ source: string }>('OpenMwpArena'),
  /** When the party ends, and whether it runs. Nothing when it can't be told. */
  info: request<void, { expiration: number; isValid: boolean } | undefined>('MwpInfoRequest'),
});

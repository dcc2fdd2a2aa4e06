import { request, topic } from '../../../runtime/bus.ts';

export const Clans = topic('GB.Clans', {
  openArena: request<{ activationSource: string }>('OpenClanArena'),
  quickJoin: request<{ activationSource: string }>('ClanQuickJoin'),
});

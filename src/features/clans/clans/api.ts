import { request, topic } from '../../../runtime/bus.ts';

export const Clans = topic('GB.Clans', {
  openArena: request<{ activationSource: string }>('OpenClanArena'),
  search: request<{ activationSource: string }>('ClanSearch'),
  quickJoin: request<{ activationSource: string }>('ClanQuickJoin'),
});

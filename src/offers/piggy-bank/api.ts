import { event, topic } from '../../runtime/bus.ts';

export const PiggyBank = topic('GB.PiggyBank', {
  openArena: event('OpenPiggyBankArena'),
  openProgressInfo: event<{ piggyId: string }>('OpenPiggyBankProgressInfo'),
});

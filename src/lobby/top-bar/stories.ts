import { clock } from '../../runtime/clock.ts';
import { hours } from '../../runtime/durations.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { menuItem } from '../api.ts';
import { promotions, TopPanel } from './api.ts';

function withSale(host: Host, tooltip?: string): void {
  const session = host.get(Session);
  session.get(promotions).value = [{ id: 'sale', type: 'SALE', endsAt: clock.now() + hours(1), tooltip }];
  const item = (id: string, icon: string, caption: string, badge = 0) => menuItem(session, { id, icon, caption, badge, open() {} });
  item('vipBox', 'mail', 'lobby_vip', 12);
  item('club', 'friends', 'lobby_club');
  item('rewards', 'bolt', 'bar_rewards', 2);
}

export default stories(
  { opens: (host) => withSale(host) },
  {
    sale: { opens: (host) => withSale(host, 'Twice the coins on every pack, today only!'), sees: 'tooltipText' },
    menu: { machine: 585, taps: ['menuBtn'], sees: 'itemBtn' },
    levelUpCoins: { opens: (host) => host.ask(TopPanel.showLevelUpCoins, { coins: 1_250_000 }), sees: 'coinsNumberTxt', isInRoom: true },
  },
);

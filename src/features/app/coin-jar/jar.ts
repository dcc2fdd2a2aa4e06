import type { Host } from '../../../runtime/host.ts';
import { busy, closes, label, popup, states } from '../../../framework/view.ts';
import { short } from '../../../runtime/words.ts';
import { look } from './model.ts';
import { emptyJar, jar, type Jar } from './server.ts';

const JarPopup = popup(
  'CoinJar/Popup/sceneCoinJar@.object',
  {
    jar: states('jar', 'empty', 'filling', 'full'),
    coins: label('coinsTxt'),
    take: closes('takeBtn', 'TAKE'),
    close: closes('closeBtn', 'CLOSE'),
  },
  (view, content: Jar) => {
    view.jar.state = look(content);
    view.coins.text = short(content.coins);
    view.take.enabled = content.coins > 0;
  },
);
JarPopup.example = { id: 'daily', coins: 250, capacity: 1000, fullAt: 0 };

export async function openJar(host: Host): Promise<{ coins: number } | undefined> {
  const content = await host.ask(jar);
  if ((await host.show(JarPopup, content)) !== 'TAKE') return undefined;
  const answer = await busy(host, (me) => me.ask(emptyJar, { jarId: content.id }));
  return answer && { coins: answer.coins };
}

import { live, updating } from '../../../runtime/live.ts';
import { int, must, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { CoinJar } from './api.ts';

const Jar = { id: must(text), coins: int, capacity: int, fullAt: int };
export type Jar = Of<typeof Jar>;

export const JarServer = server('stage_data:coin_jar_service_path', {
  state: get('jar/state', {}, Jar),
  empty: post('jar/empty', { jarId: must(text) }, { coins: int, jar: Jar }),
});

export const jar = live(JarServer.state, { freshUntil: ({ fullAt }) => fullAt });

export const emptyJar = updating(jar, JarServer.empty, (answer, session) => {
  session.publish(CoinJar.emptied, { coins: answer.coins });
  return answer.jar;
});

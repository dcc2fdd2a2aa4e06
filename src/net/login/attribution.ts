import { unescape } from '../../runtime/base/uri.ts';
import type { Host } from '../../runtime/host.ts';
import { maybe, text } from '../../runtime/record.ts';
import { savedOnDevice } from '../../runtime/settings.ts';
import { IDevice } from '../device.ts';

/** By which advertisements sign their links: channel, source, campaign … */
const marks = ['ch', 'et', 'src', 'iid', 'cmp', 'afp', 'crt', 'pid', 'p1', 'p2', 'p3'];

const Installation = savedOnDevice({ 'Attribution.FirstMarks': maybe(text) });

/** What has brought the player to the game at first, and with "_c" what brings them now. Marks that are missing are left out. */
export function attributionOf(host: Host): Record<string, string> {
  const link = host.get(IDevice).link ?? '';
  const now = pairsIn(link, marks);
  const first = (host.get(Installation)['Attribution.FirstMarks'] ??= now.map((pair) => pair.join('=')).join('&'));
  const pairs = [...pairsIn(first, marks), ...now.map(([mark, value]) => [`${mark}_c`, value]), ...pairsIn(link, ['link', 'link_type'])];
  return { ...Object.fromEntries(pairs.map(([name, value]) => [name, unescape(value!)])), isntalationType: first ? 'campaign' : 'organic' };
}

/** Anybody can write a link, and none may keep the player out: what is no pair is skipped. */
const pairsIn = (link: string, names: readonly string[]) =>
  Array.from(link.matchAll(/(?:^|[?&])(\w+)=([^&#]+)/g), ([, name, value]) => [name!, value!]).filter(([name]) => names.includes(name!));

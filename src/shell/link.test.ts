/*
 * Feeds `machineIn` links of several shapes, from plain to broken, and expects a machine number or
 * `undefined`, but no exception.
 */
import { expect, test } from 'vitest';
import { machineIn } from './link.ts';

// In the link encoded twice, `%253D` becomes `%3D` when the outer query is read, and `=` before
// the nested one is split.
test.each<[link: string, machine: number | undefined, why: string]>([
  ['https://play.test/?gameid=350', 350, 'plain'],
  ['https://play.test/?x=1&deep_link_value=gameid%3D350%26from%3Dmail', 350, 'from an advertiser'],
  ['https://play.test/?deep_link_value=gameid%253D350', 350, 'encoded twice'],
  ['https://play.test/?gameid=7&deep_link_value=gameid%3D350', 7, 'the plain one wins'],
  ['https://play.test/?gameid=0&deep_link_value=gameid%3D350', 350, '0 is no machine'],
  ['glimmerbay://open?gameid=350#top', 350, 'a link to the app'],
  ['glimmerbay://open?sale=100%&gameid=350', 350, 'beside a broken escape'],
  ['https://play.test/?gameid=soon&deep_link_value=%E0%A4%A', undefined, 'nonsense'],
  ['', undefined, 'no link'],
])('%s leads to machine %s: %s', (link, machine) => expect(machineIn(link)).toBe(machine));

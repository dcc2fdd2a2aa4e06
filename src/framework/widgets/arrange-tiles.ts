import type { ListNode } from '../../engine/input/list.ts';
import { placeOf, settle } from '../../engine/layout/layout.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { widgetSize } from './size.ts';

/**
 * Room before the first tile, and that of each row, when the tiles stand evenly in a list. Of those that must scroll, it always
 * shows whole ones.
 */
export function spread(room: number, size: number, count: number, gap: number): { readonly padding: number; readonly rowLength: number } {
  const spacing = (room - count * size) / (count + 1);
  if (spacing >= gap) return { padding: (spacing + gap) / 2, rowLength: size + spacing - gap };
  const seen = Math.floor((room + gap) / (size + gap));
  return { padding: 0, rowLength: seen > 0 ? (room + gap) / seen - gap : 0 };
}

/** Lets the tiles of a list stand evenly in it. */
export function arrangeTiles(host: Host, list: ListNode): (count: number, areEqual?: boolean) => void {
  let count = 0;
  let isEven = true;
  let [width, height] = [0, 0];
  const stand = () => {
    settle(list.game);
    ({ width, height } = list);
    const { flow: along, gap } = placeOf(list)!;
    Object.assign(list, isEven ? spread(along ? list.height : list.width, widgetSize[along]!, count, gap) : { padding: 0, rowLength: 0 });
    list.count = count; // so that it arranges its rows anew
  };
  // The screen turns, and what comes later beside the panel takes its room from it.
  host.on(host.get(IFrames), () => {
    if (list.width !== width || list.height !== height) stand();
  });
  return (now, areEqual = true) => {
    [count, isEven] = [now, areEqual];
    stand();
  };
}

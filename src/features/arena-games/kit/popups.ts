import { type Popup, popup } from '../../../framework/popups/popup.ts';
import { closes, counted, holder, label } from '../../../framework/views/view.ts';
import { after } from '../../../runtime/signal.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';

interface Win<K extends string> {
  readonly kind: K;
  readonly skus: readonly Sku[];
}

/**
 * What the player has won, each kind in a scene of its own; `winScene` of `look/api.ts` draws them.
 * `patienceMs`: small wins wait for nobody, and go after that time.
 */
export function winPopup<const K extends string>(
  scenes: Readonly<Record<K, string>>,
  patienceMs?: Readonly<Partial<Record<K, number>>>,
): Popup<Win<K>, 'COLLECT'> {
  const made = popup(
    ({ kind }: Win<K>) => scenes[kind],
    { skus: holder('skus'), collect: counted(closes('collectBtn', 'COLLECT')) },
    async (view, { kind, skus }, host) => {
      await showRewards(host, view.skus, skus);
      const ms = patienceMs?.[kind];
      if (ms === undefined) return undefined;
      await host.next(after(ms));
      return 'COLLECT' as const;
    },
  );
  made.example = { kind: Object.keys(scenes)[0] as K, skus: [] };
  return made;
}

/** Of what `noteScene` of `look/api.ts` draws. */
export const noteParts = { line: label('lineTxt'), ok: counted(closes('okBtn', 'OK')), close: counted(closes('closeBtn', 'CLOSE')) };
/** Tells that a game rests until its next season. */
export const inactivePopup = (path: string) => popup(path, noteParts);

import { type Popup, popup } from '../../../framework/popups/popup.ts';
import { closes, counted, holder, label } from '../../../framework/views/view.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';

export interface Win<K extends string> {
  readonly kind: K;
  readonly skus: readonly Sku[];
}

/** What the player has won, each kind in a scene of its own; `winScene` of `look/api.ts` draws them. */
export function winPopup<const K extends string>(scenes: Readonly<Record<K, string>>): Popup<Win<K>, 'COLLECT'> {
  const made = popup(
    ({ kind }: Win<K>) => scenes[kind],
    { skus: holder('skus'), collect: counted(closes('collectBtn', 'COLLECT')) },
    async (view, { skus }, host) => {
      await showRewards(host, view.skus, skus);
    },
  );
  made.example = { kind: Object.keys(scenes)[0] as K, skus: [] };
  return made;
}

/** Tells that a game rests until its next season; `noteScene` of `look/api.ts` draws it. */
export const inactivePopup = (path: string) =>
  popup(path, { line: label('lineTxt'), ok: counted(closes('okBtn', 'OK')), close: counted(closes('closeBtn', 'CLOSE')) });

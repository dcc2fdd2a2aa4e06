/** What members of the inner circle have more than others. */

import { Game } from '../../../engine/game/game.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, counted, fetchAssets, label, list, optional, sceneView, sprite } from '../../../framework/views/view.ts';
import { IBrowser } from '../../../runtime/browser.ts';
import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { innerCircleAvailableSettings } from '../../../store/inner-circle/api.ts';

const assets = 'PRAS/Benefits';
const Links = config({ LINKS_INNER_CIRCLE_BENEFITS: text });

const rowParts = { title: label('benefitTitleTxt'), text: optional(label('benefitTxt')), icon: optional(sprite('benefitIcon')) };
const Benefit = sceneView('PRAS/Benefits/sceneBenefit.object', rowParts);
const Separator = sceneView('PRAS/Benefits/sceneSeparator.object', rowParts);

/** Of the page on the web; empty where the operators have none. */
const pageAddress = (host: Host): string => host.get(Links).LINKS_INNER_CIRCLE_BENEFITS;

type Row = { readonly id: string; readonly kind: 'benefit' | 'separator' };
const benefits: readonly Row[] = [
  { id: 'play', kind: 'separator' },
  { id: 'time', kind: 'benefit' },
  { id: 'packs', kind: 'benefit' },
  { id: 'care', kind: 'separator' },
  { id: 'news', kind: 'benefit' },
  { id: 'host', kind: 'benefit' },
];

const InnerCircleBenefits = popup(
  'PRAS/Benefits/sceneBenefits@.object',
  { items: list('benefits'), more: counted(button('moreBtn')), ok: closes('okBtn', 'CLOSE'), close: closes('closeBtn', 'CLOSE') },
  (view, _: void, host) => {
    const shown = rows(
      host,
      view.items,
      ({ kind }: Row) => (kind === 'benefit' ? Benefit : Separator),
      (row, { id }, me) => {
        row.title.text = words(me, `circle_${id}_title`);
        if (row.text) row.text.text = words(me, `circle_${id}_text`);
        if (row.icon) row.icon.shown = me.get(Game).content.picture(`PRAS/Benefits/${id}`);
      },
    );
    shown.show(benefits);
    const address = pageAddress(host);
    view.more.visible = address !== '';
    host.on(view.more.tapped, () => host.get(IBrowser).browseUri(address));
  },
  { assets },
);

export const openInnerCircleBenefits = async (host: Host): Promise<void> => void (await host.show(InnerCircleBenefits));

/** On the web, or else in the game. */
export async function openBenefitsPage(host: Host): Promise<void> {
  const address = pageAddress(host);
  if (address) host.get(IBrowser).browseUri(address);
  else await openInnerCircleBenefits(host);
}

/** Members see the circle's own look, once its pictures are there. */
export async function loadInnerCircle(host: Host): Promise<void> {
  const settings = host.get(innerCircleAvailableSettings);
  if (!settings.segmentTurnedOn || settings.assetsLoaded) return;
  settings.assetsLoaded = await fetchAssets(host, assets);
}

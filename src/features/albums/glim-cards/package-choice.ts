/** A prize that the player chooses: one of three packs, which is torn open at once. */

import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, picture, states } from '../../../framework/views/view.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { play, wait } from '../../../runtime/steps.ts';
import { AsyncSemaphore } from '../../../runtime/turns.ts';
import { choosePackageGames, CraftingServer, type OfferedPackage } from './crafting.ts';

/** Until the cards come out of the torn pack. */
const openingMs = 1700;

/** Answers with the pack that the player has chosen, once it is open. */
const AllStarPacksPopup = popup(
  'GlimCardsVer2/Popups/LegacyCardsPackage/sceneAllStarPacksPopup@.object',
  {
    winter: button('allStarWinterBtn'),
    spring: button('allStarSpringBtn'),
    summer: button('allStarSummerBtn'),
    winterPack: states('winterPack', 'OpenWinter'),
    springPack: states('springPack', 'OpenSpring'),
    summerPack: states('summerPack', 'OpenSummer'),
    winterPicture: picture('winterPicture', 'fit'),
    springPicture: picture('springPicture', 'fit'),
    summerPicture: picture('summerPicture', 'fit'),
    headLine: states('headLine', 'ShowAppearanceWowBigRibbon'),
    headLineSmall: states('headLineSmall', 'ShowTopChoosePackage', 'HideHeadLineSmall'),
    glow: states('blueGlow', 'ShowGlow', 'HideGlow'),
    mascot: states('nessaPack', 'ShowAppearanceNessaPack'),
  },
  async (view, offered: readonly OfferedPackage[], host) => {
    const packs = [
      { node: view.winter, picture: view.winterPicture, opens: play(view.winterPack, 'OpenWinter') },
      { node: view.spring, picture: view.springPicture, opens: play(view.springPack, 'OpenSpring') },
      { node: view.summer, picture: view.summerPicture, opens: play(view.summerPack, 'OpenSummer') },
    ] as const;
    packs.forEach(({ node, picture }, i) => {
      node.visible = i < offered.length;
      picture.picture = offered[i]?.prizeImageUrl ?? '';
    });
    host.start(async (me) => {
      await me.animate(play(view.headLine, 'ShowAppearanceWowBigRibbon'));
      view.headLineSmall.state = 'ShowTopChoosePackage';
      view.glow.state = 'ShowGlow';
      await me.animate(play(view.mascot, 'ShowAppearanceNessaPack'));
    });
    const [chosen] = await host.choice({ 0: packs[0].node.tapped, 1: packs[1].node.tapped, 2: packs[2].node.tapped });
    view.glow.state = 'HideGlow';
    view.headLineSmall.state = 'HideHeadLineSmall';
    for (const [i, { node }] of packs.entries()) node.visible = i === Number(chosen);
    host.start((me) => me.animate(packs[chosen].opens));
    await host.animate(wait(openingMs)); // in game time, which a pause holds
    return offered[chosen]!;
  },
  { assets: 'GlimCards/Pack', showing: { fadeCoefficient: 0.9 }, back: false },
);

const choosing = perSession(() => new AsyncSemaphore(1));
/** All that the player has won and not chosen yet, each of it once. Answers whether there was a choice. */
export const choosePackages = (host: Host): Promise<boolean> => host.get(choosing).run(host, () => chooseEach(host));
async function chooseEach(host: Host): Promise<boolean> {
  let hasChosen = false;
  for (const gameId of await choosePackageGames(host)) {
    const offer = await busy(host, (me) => me.ask(CraftingServer.offeredPackages, { gameId }));
    if (!offer || offer.packages.length === 0) continue;
    const chosen = await host.show(AllStarPacksPopup, offer.packages);
    if (!chosen) return hasChosen;
    // The choice counts although the screen closes: the cards come by themselves.
    await busy(host, () => host.wait(host.get(Session).ask(CraftingServer.choose, { gameId, packageId: chosen.packageId })));
    hasChosen = true;
  }
  return hasChosen;
}

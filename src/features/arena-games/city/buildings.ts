import type { SceneNode } from '../../../engine/nodes/node.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showErrorPopup } from '../../../framework/toolkit/popups.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, closes, counted, holder, label, list, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { rewardDescription } from '../../../store/rewards/api.ts';
import { type BuildingCard, buildingCards, buildIterationReward, cardContent, fuelLevel } from './model.ts';
import { visit } from './navigation.ts';
import { energyText } from './power-timer.ts';
import { FuelMenuItem, showCityReward } from './rewards.ts';
import type { CityFactoryType, CityLevel } from './server.ts';
import { city, log, upgradeFactory } from './state.ts';
import { buildingImage, buildingsInDistrict, lookOf, type Skin, skins } from './theme.ts';

export const districtName = (host: Host, type: CityFactoryType): string =>
  words(host, `city_district_${lookOf(type) === type ? type : 'other'}`);
export const designTutorial = 'glim-city-design';

/** The picture of a building in one of its designs: from the season's asset, or from ours where that has none. */
export async function bindBuilding(
  host: Host,
  into: SceneNode,
  { type, id, skin }: Pick<CityLevel, 'type' | 'id' | 'skin'>,
): Promise<boolean> {
  const assetId = host.get(city).value?.buildingsAssetKey ?? '';
  if (await bindImage(host, { assetId, assetName: buildingImage(type, id, skin) }, into)) return true;
  const ownSkin = skins.find((one) => one === skin) ?? skins[0];
  return bindImage(host, `GlimCity/${buildingImage(lookOf(type), 1 + ((id - 1) % buildingsInDistrict), ownSkin)}`, into);
}

const Card = sceneView('GlimCity/BuildingsMenu/sceneBuildingCard.object', {
  build: counted(button('buildBtn')),
  price: label('buildTxt'),
  info: counted(button('infoBtn')),
  district: label('districtTxt'),
  count: label('countTxt'),
  dependency: label('dependencyTxt'),
  content: states('contentContainer', 'doneCard', 'dependentCard', 'closeCard', 'rewardBox'),
  dimmer: states('optionDimmer', 'off', 'on'),
  highlight: states('cardHighlight', 'off', 'on'),
  picture: holder('buildingHolder'),
  reward: holder('rewardHolder'),
});

const tipMs = 3000;

/** All buildings of the city. Answers the district in which the player wants to build the next one. */
const BuildingsMenu = popup(
  'GlimCity/BuildingsMenu/sceneBuildingsMenu@.object',
  { cards: list('cards'), energy: label('energyTxt'), close: counted(closes('closeBtn', 'CLOSE')) },
  (view, highlighted: CityFactoryType | undefined, host) => {
    const now = host.get(city);
    const table = rows(host, view.cards, Card, async (card, data: BuildingCard, me) => {
      const { levelModel: level, type, totalFactoriesCount } = data;
      const district = districtName(me, type);
      card.district.text = words(me, 'city_districtTitle', district);
      card.count.text = `${level.id}/${totalFactoriesCount}`;
      const content = cardContent(data);
      card.content.state =
        content === 'done' ? 'doneCard' : content === 'reward' ? 'rewardBox' : content === 'closed' ? 'closeCard' : 'dependentCard';
      if (content === 'district' && level.dependency) {
        const { type: other, level: needed } = level.dependency;
        card.dependency.text = words(me, 'city_levelRequired', districtName(me, other), needed);
      } else if (content === 'buildings') {
        card.dependency.text = words(me, 'city_buildingsRequired', data.numberOfBuildingsAhead, district);
      }
      card.build.visible = !level.isActive && !data.isLocked;
      card.price.text = level.cost > 0 ? energyText(`#${level.cost}`) : words(me, 'city_build');
      card.dimmer.state = data.isLocked ? 'on' : 'off';
      card.highlight.state = data.isHighlighted ? 'on' : 'off';
      const reward = buildIterationReward(level, type, 1);
      await Promise.all([bindBuilding(me, card.picture, level), reward && showCityReward(me, card.reward, reward, FuelMenuItem)]);
    });
    now.watch(host, (state) => {
      if (!state) return;
      view.energy.text = energyText(words(host, 'city_have', `#${state.energyValue}`));
      table.show(buildingCards(state, highlighted));
    });
    const first = now.value ? buildingCards(now.value, highlighted).findIndex((card) => !card.levelModel.isActive && !card.isLocked) : -1;
    const wanted = now.value ? buildingCards(now.value, highlighted).findIndex(({ isHighlighted }) => isHighlighted) : -1;
    if (wanted >= 0 || first >= 0) table.reveal(wanted >= 0 ? wanted : first);
    return new Promise<CityFactoryType>((choose) => {
      host.on(table.tapped, ([which, { type, levelModel }]) => {
        const energy = now.value?.energyValue ?? 0;
        if (which === 'info') {
          const reward = buildIterationReward(levelModel, type, 1);
          return reward && showTip(host, view.energy, words(host, 'city_buildingInfo', rewardDescription(host, reward)), tipMs);
        }
        if (energy >= levelModel.cost) return choose(type);
        return showTip(host, view.energy, words(host, 'city_notEnough', levelModel.cost - energy), tipMs);
      });
    });
  },
);

const ChooseDesign = popup(
  'GlimCity/BuildingsMenu/sceneChooseDesign@.object',
  {
    title: label('titleTxt'),
    ...(Object.fromEntries(skins.map((skin) => [skin, button(`skinBtn_${skin}`)])) as Record<Skin, ReturnType<typeof button>>),
    chosen: states('chosenSkin', ...skins),
    confirm: counted(button('confirmBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, level: CityLevel, host) => {
    let skin: Skin = skins[0];
    view.title.text = words(host, 'city_design', districtName(host, level.type).toUpperCase());
    view.chosen.state = skin;
    for (const one of skins) {
      const place = view[one].find('designHolder');
      if (place) host.start((me) => bindBuilding(me, place, { ...level, skin: one }));
      host.on(view[one].tapped, () => void (view.chosen.state = skin = one));
    }
    host.start((me) =>
      tutorial(me, designTutorial, 'Remote', [
        {
          text: words(me, 'city_designTutorial'),
          fade: 0,
          highlight: [...skins.map((one) => view[one]), view.confirm],
          until: { button: view.confirm },
        },
      ]),
    );
    await host.next(view.confirm.tapped);
    return { skin };
  },
);

const InfoText = sceneView('GlimCity/BuildingsMenu/sceneInfoText.object', { description: label('descriptionTxt') });
const InfoBuildings = sceneView('GlimCity/BuildingsMenu/sceneInfoBuildings.object', { layout: holder('layoutHolder') });
const InfoBuilding = sceneView('GlimCity/BuildingsMenu/sceneInfoBuilding.object', { building: holder('buildingHolder') });
const UpdatedEnergyCap = sceneView('GlimCity/BuildingsMenu/sceneUpdatedEnergyCap.object', {
  item: holder('energyCapItem'),
  rise: label('energyCapTxt'),
});

interface Built {
  readonly text: string;
  readonly buildings: readonly CityLevel[];
  /** By how much more energy the city can hold now. */
  readonly capDelta: number;
}
/** Tells what has been built, and what has grown with it. */
export const BuiltPopup = popup(
  'GlimCity/BuildingsMenu/sceneBuilt@.object',
  { content: holder('infoContent'), ok: counted(closes('okBtn', 'OK')) },
  async (view, { text, buildings, capDelta }: Built, host) => {
    (await build(host, InfoText, view.content)).description.text = text;
    const { layout } = await build(host, InfoBuildings, view.content);
    for (const building of buildings) {
      const item = await build(host, InfoBuilding, layout);
      host.start((me) => bindBuilding(me, item.building, building));
    }
    if (capDelta > 0) (await build(host, UpdatedEnergyCap, layout)).rise.text = energyText(`#+${capDelta}`);
  },
);

/** From the menu to the lit building. `open`: the district whose sign the player has tapped. */
export async function buildNext(host: Host, open?: CityFactoryType): Promise<void> {
  const chosen = await visit(host, 'BUILDINGS_MENU', () => host.show(BuildingsMenu, open));
  if (!chosen || chosen === 'CLOSE') return;
  const factory = host.get(city).value?.factories.find(({ type }) => type === chosen);
  const level = factory?.levels.find(({ id }) => id === factory.currentLevel + 1);
  if (!level) return log.warn(`There is nothing left to build in ${chosen}`);
  const design = await visit(host, 'CHOOSE_DESIGN', () => host.show(ChooseDesign, level));
  if (!design || design === 'CLOSE') return;
  const capNow = () => fuelLevel(host.get(city).value!.fuel)?.cap ?? 0;
  const capBefore = capNow();
  const answer = await upgradeFactory(host, chosen, design.skin);
  if (!answer) return showErrorPopup(host, { line: 'city_buildError' });
  const text = words(host, 'city_built', districtName(host, chosen), level.id);
  await host.delay(1400); // the player sees its windows light up
  const capDelta = capNow() - capBefore;
  await visit(host, 'INFO', () => host.show(BuiltPopup, { text, buildings: [{ ...level, skin: design.skin }], capDelta }));
}

import { build } from '../../native/build.ts';

/** A set of servers. */
export interface Stage {
  readonly name: string;
  readonly configUrl: string;
}

const numbered = (stage: number): Stage => ({
  name: `GB Stage ${stage}`,
  configUrl: `${build.numberedSite}/stage/qp_crossplatform/config/gb_st_{i}.json`.replaceAll('{i}', String(stage)),
});

const production: Stage = { name: 'Production', configUrl: `${build.site}/mirabond/qp_crossplatform/config/prod.json` };

/** What developers can choose from. */
const stages: readonly Stage[] = [
  production,
  { name: 'Preprod', configUrl: `${build.preprodSite}/stage/qp_crossplatform/config/Stage3.json` },
  numbered(111),
  ...Array.from({ length: 57 }, (_, i) => numbered(i + 1)),
];

/** Where a stage has its files. */
const rootOf = ({ configUrl }: Stage): string => configUrl.split(/qp_crossplatform|qp_pltf_shared/)[0]!.replace('/stage/', '/mirabond/');

/** What the app's picker answers. */
export interface StageChoice extends Stage {
  readonly createNewUser?: boolean;
  readonly debugPanelEnable?: boolean;
  readonly debugPanelOnlyFPS?: boolean;
  readonly loadLocallyOndemandFeature?: boolean;
  readonly debugLogEnable?: boolean;
  readonly doNotAsk?: boolean;
}

/** The late preloader and the next start find it there. */
function keepStage(stage: Stage): void {
  localStorage.setItem('stage', rootOf(stage));
  localStorage.setItem('stage_label', stage.name);
  localStorage.setItem('stage_config_url', stage.configUrl);
}

/** Production for players. Developers are asked, until they no longer want to be. */
export async function chooseStage(ask: (stages: readonly Stage[]) => Promise<StageChoice>, isDebug: boolean): Promise<void> {
  if (!isDebug) return keepStage(production);
  const ofTest = localStorage.getItem('uiTestStageConfigUrl'); // from the link that has opened the app
  localStorage.removeItem('uiTestStageConfigUrl');
  if (ofTest) return keepStage({ name: 'UI test', configUrl: ofTest });
  if (localStorage.getItem('stage_config_url') && localStorage.getItem('debug_do_not_ask')) return;
  const choice = await ask(stages);
  Object.assign(globalThis, {
    __debugCreateNewUser: choice.createNewUser,
    __debugPanelEnable: choice.debugPanelEnable,
    __debugPanelOnlyFPS: choice.debugPanelOnlyFPS,
    __isLoadLocallyOndemandFeatureEnabled: choice.loadLocallyOndemandFeature,
  });
  if (choice.debugLogEnable) app_vars.logs = true;
  if (choice.createNewUser) localStorage.clear();
  keepStage(choice);
  localStorage.setItem('debug_do_not_ask', choice.doNotAsk ? '1' : '');
}

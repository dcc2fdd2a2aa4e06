import { loadTexts } from '../../src/app/texts.ts';
import { bonusGameModule } from '../../src/bonus/module.ts';
import { progressMapModule } from '../../src/bonus/progress-map/module.ts';
import { travelMapModule } from '../../src/bonus/travel-map/module.ts';
import { Game } from '../../src/engine/game/game.ts';
import { openGame } from '../../src/engine/game/open-game.ts';
import { startModule } from '../../src/framework/feature.ts';
import { openScreen } from '../../src/framework/screen/screen.ts';
import { TextResources } from '../../src/framework/texts.ts';
import { LobbyServer } from '../../src/lobby/server.ts';
import { MachinesBottomPanel } from '../../src/machine/api.ts';
import { sampleMachine } from '../../src/machine/kit/samples.ts';
import { infoScenes } from '../../src/machine/look/info.ts';
import { kitScenes, useScenes } from '../../src/machine/look/unpacked.ts';
import { machineScreen } from '../../src/machine/open.ts';
import { type Wanted, rulebookOf } from '../../src/machine/stand-in/rulebook.ts';
import type { ServerRules } from '../../src/machine/stand-in/rules.ts';
import { MachineServer } from '../../src/machine/testkit.ts';
import { loadMachine } from '../../src/machines/load.ts';
import { folderOf } from '../../src/machines/numbers.ts';
import { IGameSession } from '../../src/net/session.ts';
import { provide } from '../../src/runtime/inject.ts';
import { expose } from '../../src/shell/automation/automation.ts';
import { flagsOfSession } from '../../src/shell/flags.ts';
import { PlayerLocation, playerLocation } from '../../src/shell/player-location.ts';
import { guest } from '../guest.ts';
import { steer } from '../server/control.ts';
import { iconPanel } from './icon-panel.ts';

const serverFiles = import.meta.glob<{ serverRules: ServerRules }>('../../src/machines/*/rules.stand-in.ts');

/** Opens a machine at once: `/?screen=machine&id=664`. At its edge a developer asks the server for what the next spin brings. */
const query = new URLSearchParams(location.search);
/** `&kit=stickyWilds` is a sample of the kit instead, which is drawn and served within the page. */
const sample = query.has('kit') ? sampleMachine(query.get('kit')!) : undefined;
const id = sample?.id ?? Number(query.get('id') ?? 7);
const canvas = document.createElement('canvas');
document.body.append(canvas);
const [game, session, machine] = await Promise.all([openGame(canvas), guest([flagsOfSession, playerLocation]), sample ?? loadMachine(id)]);
session.scope.add(provide(Game, () => game)); // for what its games download
expose(game, canvas);

const server = steer('');
const player = Number(session.get(IGameSession).userId);
const { machines = [] } = await session.ask(LobbyServer.machines, { type: '' });
const level = machines.find((row) => row.id === id)?.level ?? 1;
if ((await server.status(player)).level < level) await server.set(player, { level });

const cheats = document.createElement('fieldset');
cheats.style.cssText =
  'position: fixed; left: 0; bottom: 0; max-height: 100vh; overflow: auto; margin: 0; border: 0; padding: 0; background: #ccc; opacity: 0.5';
const outcomes = document.createElement('select');
const own = sample ? undefined : await serverFiles[`../../src/machines/${folderOf(id)}/rules.stand-in.ts`]?.();
const rulebook = rulebookOf(machine, own?.serverRules);
const inPage = sample && new MachineServer(() => rulebook);
if (sample) useScenes(game, [...kitScenes(sample), ...infoScenes(sample, String(id))]);
outcomes.append(...['', ...Object.keys(rulebook.deals)].map((name) => new Option(name || 'next …', name)));
const force = async (wanted: Wanted) => (inPage ? inPage.force(wanted) : server.force(player, wanted));
outcomes.addEventListener('change', () => void (outcomes.value && force(outcomes.value)));
cheats.append(iconPanel(rulebook, force), outcomes);
document.body.append(cheats);
const locks = new Set<string>();
session.on(MachinesBottomPanel.lockCheatArea, (owner) => (cheats.disabled = locks.add(owner).size > 0));
session.on(MachinesBottomPanel.unlockCheatArea, (owner) => {
  locks.delete(owner);
  cheats.disabled = locks.size > 0;
});

const screen = openScreen(session, game, new TextResources(await loadTexts('en')));
session.get(PlayerLocation).enter('GAME', screen);
// What machines hand over to: bonus games, and the maps that a full bar opens.
if (!sample) await Promise.all([bonusGameModule, progressMapModule, travelMapModule].map((module) => startModule(screen, module)));
await machineScreen(screen, machine, inPage?.ask);
location.reload(); // there is nowhere else to go

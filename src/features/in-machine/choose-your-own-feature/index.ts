import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { getPaymentPageByType } from '../../../store/pages/api.ts';
import { FeatureChoice, NewLabels } from './events.ts';
import { ChooseYourOwnFeaturePopup, type Offers } from './popup.ts';
import { FeatureChoiceServer } from './server.ts';
import { ChoiceNotes } from './settings.ts';
import { hasTutorials } from './tutorial.ts';

async function load(host: Host, machine: number): Promise<Offers> {
  const [page, state] = await Promise.all([
    getPaymentPageByType(host, 'FEATURE_CHOICE', false),
    host.ask(FeatureChoiceServer.state, { machine }),
  ]);
  if (!page?.options.length) throw new Error(`Machine ${machine} has no free spins to choose from.`);
  return { page, state };
}

async function chooseFeature(host: Host, { machine }: { machine: number }): Promise<boolean> {
  const visit = await busy(host, async (me) => ({ ...(await load(me, machine)), isFirstTime: await hasTutorials(me) }));
  if (!visit) return false;
  return (await host.show(ChooseYourOwnFeaturePopup, { ...visit, reload: (me) => load(me, machine) })) === 'BOUGHT';
}

function remember(host: Host): void {
  const notes = host.get(ChoiceNotes);
  host.on(FeatureChoice.saveSelected, (selected) => void (notes.SelectedFreeSpins = { ...selected }));
  host.on(NewLabels.remove, (mode) => void (notes.SeenFeatureModes = [...new Set([...notes.SeenFeatureModes, mode])]));
}

export default feature({ game: [answer(Machines, { chooseFeature }), remember] });

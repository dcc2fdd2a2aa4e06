import { iconsOf } from '../../machine/machine.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { triggerOf } from '../../machine/stand-in/server-spin.ts';
import { respinType, shellCount } from './shells.ts';

const contents = {
  freeSpins_1: { freeSpins: 12, wildCount: 1 },
  freeSpins_2: { freeSpins: 8, wildCount: 2 },
  freeSpins_3: { freeSpins: 5, wildCount: 3 },
  respins: { respins: 6 },
} as const;
type Content = keyof typeof contents;

/** An outcome that was asked for lies in whichever shell is opened. */
const asked = kept('shells', (): { content?: Content } => ({}));

const open: Deal = (spin) => {
  const { content: wanted } = asked(spin);
  const inShells = spin.random.sample(
    (Object.keys(contents) as Content[]).filter((content) => content !== wanted),
    shellCount,
  );
  if (wanted) inShells[spin.choice] = wanted;
  delete asked(spin).content;
  const won = contents[inShells[spin.choice] ?? inShells[0]!];
  if ('respins' in won) spin.state.respins = { left: won.respins, total: won.respins, route: 'reSpin' };
  else spin.winFreeSpins(won.freeSpins, won.wildCount);
  Object.assign(spin.own, {
    choose: spin.choice,
    winTypes: inShells.map((content) => ('respins' in contents[content] ? respinType : 'FREE_SPINS')),
    scatterFeatures: inShells.map((content) => contents[content]),
    miniGameResult: 'respins' in won ? [triggerOf('MINI_GAME', 'RESPIN', [won.respins], { targetType: respinType })] : [],
  });
};

const deal =
  (content: Content): Deal =>
  (spin) => {
    spin.put(iconsOf(spin.rulebook.machine).scatter, 3);
    asked(spin).content = content;
  };

export const serverRules: ServerRules = {
  features: {
    shells: {
      routes: { 'miniGame/shells': open },
      deals: Object.fromEntries((Object.keys(contents) as Content[]).map((content) => [content, deal(content)])),
    },
  },
};

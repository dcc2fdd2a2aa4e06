import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import type { Tokens } from './game.ts';

/** Sentences beside the nodes of an arena: `const tip = arenaTips(host, tokens)`. In their texts, {0} is how many tokens spins can bring. */
export const arenaTips =
  (host: Host, tokens: { readonly value: Tokens | undefined }, closesAfterMs = 4000) =>
  (node: SceneNode, text: string): void =>
    host.start((me) => showTip(me, node, words(me, text, tokens.value?.organicTokens.limit ?? 0), closesAfterMs));

import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { TextNode } from '../../../engine/text/text-node.ts';
import { type Art, bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { logo } from './theme.ts';

/** What the operators have made for the season; without it the league looks as usual. */
const assetId = 'spinners_league';
const names = { scoreIcon: 'score_icon', rules: 'rules', title: 'title' } as const;

const seasonAsset = (host: Host) => optionalAsset(host, assetId);
const known = async (host: Host, name: string) => (await seasonAsset(host))?.names.includes(name) ?? false;

const scoreIcon = { assetId, assetName: names.scoreIcon };
export const customizeScoreIcon = async (host: Host, into: SceneNode): Promise<boolean> =>
  (await known(host, names.scoreIcon)) && bindImage(host, scoreIcon, into);
/** For places without a picture of their own. */
export const scoreIconOrLogo = async (host: Host): Promise<Art> => ((await known(host, names.scoreIcon)) ? scoreIcon : logo);
export const customizeTitle = async (host: Host, into: TextNode): Promise<boolean> =>
  (await known(host, names.title)) && bindText(host, { assetId, assetName: names.title }, into);
/** A page with the season's own rules, if it has some. */
export const seasonRules = async (host: Host): Promise<Art | undefined> =>
  (await known(host, names.rules)) ? { assetId, assetName: names.rules } : undefined;

/** A picture of what has brought points. */
export const scoreSourceIcon = async (host: Host, source: string): Promise<string | undefined> =>
  (await seasonAsset(host))?.media(`source_${source}`);

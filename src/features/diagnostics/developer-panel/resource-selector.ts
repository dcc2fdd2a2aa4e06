/** A package as the testers' resource screen lists it. */
interface AssetModel {
  readonly assetId: string;
  readonly version: string;
  newVersion: string;
  needUpdate: boolean;
  isHighlighted: boolean;
  downloadUri: string;
}

/** Which packages a tester has chosen another version of. */
export class SlotResourceSelectorModel {
  constructor(readonly models: readonly AssetModel[]) {}

  getModelByAssetId(id: string): AssetModel | undefined {
    return this.models.find(({ assetId }) => assetId === id);
  }

  updateModelVersionByAssetId(id: string, version: string, uri: string): void {
    const model = this.getModelByAssetId(id);
    if (model && model.version !== version)
      Object.assign(model, { newVersion: version, needUpdate: true, isHighlighted: true, downloadUri: `${uri}!/` });
  }

  resetVersionByAssetId(id: string): void {
    Object.assign(this.getModelByAssetId(id) ?? {}, { newVersion: '', needUpdate: false, isHighlighted: false });
  }
}

import { fileNameIn } from '@library/foundation/file-name';
import { withoutScript } from '../local-files/without-script';
import { FileUse } from './content-files';
import { ContentAsset, getAssetKey } from './content-stores';
import { TenantDatabase } from './tenant-database';

/** A small red square. */
const placeholder =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAUAAAAFCAYAAACNbyblAAAAHElEQVQI12P4//8/w38GIAXDIBKE0DHxgljNBAAO9TXL0Y4OHwAAAABJRU5ErkJggg==';

/**
 * The local addresses of stored files: one for each, from when somebody first asks for it until the project is left.
 */
export class AssetUrls {
  private readonly files = new Map<string, Blob>();
  /** The platform had them no more when the content was installed. */
  private readonly gone = new Set<string>();
  private readonly urls = new Map<string, string>();
  /** Where others find the files. */
  private readonly origins = new Map<string, string>();

  constructor(private readonly tenant: TenantDatabase) {}

  /** A file that the device could not read or may not keep has the address where others find it, too. */
  async replaceIn(uses: FileUse[]): Promise<void> {
    await this.find(uses.map(({ file }) => getAssetKey(file)));
    const changes = uses.map(async ({ file: asset, isImage }) => {
      const key = getAssetKey(asset);
      const file = this.files.get(key);
      if (!file) {
        if (isImage && asset.url && this.gone.has(key)) asset.url = placeholder;
        return;
      }
      // Pages show such a picture, but nobody can open it by itself.
      if (isImage && file.type.startsWith('image/svg')) asset.url = await toDataUrl(file);
      else {
        const { url = '' } = asset;
        if (!isImage && url) asset.title ||= fileNameIn(url);
        const get = () => this.getUrl(key, file, url);
        Object.defineProperty(asset, 'url', { get, enumerable: true, configurable: true });
      }
    });
    await Promise.allSettled(changes);
  }

  /** Nothing for a file that the device lacks. */
  async get(id: string): Promise<string | undefined> {
    const file: ContentAsset = { id };
    await this.replaceIn([{ file, isImage: true }]);
    return file.url;
  }

  /** Of a file that the device holds; nothing when only that does. */
  findOrigin(localUrl: string): string | undefined {
    return this.origins.get(localUrl);
  }

  release(): void {
    this.urls.forEach((url) => URL.revokeObjectURL(url));
    this.urls.clear();
    this.origins.clear();
    this.files.clear();
  }

  /** What is missing may come with the next version. */
  private async find(keys: string[]): Promise<void> {
    const unknown = [...new Set(keys)].filter((key) => !this.files.has(key));
    const files = unknown.length ? await this.tenant.getAssets(unknown).catch(() => []) : [];
    files.forEach((file, index) => {
      if (!file) this.gone.add(unknown[index]);
      // An empty one may still come.
      else if (file.size) this.files.set(unknown[index], file);
    });
  }

  private getUrl(key: string, file: Blob, origin: string): string {
    const url = this.urls.get(key) ?? URL.createObjectURL(withoutScript(file));
    this.urls.set(key, url);
    if (origin) this.origins.set(url, origin);
    return url;
  }
}

const toDataUrl = async (file: Blob) => `data:${file.type},${encodeURIComponent(await file.text())}`;

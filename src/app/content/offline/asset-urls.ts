import { ContentAsset, getAssetKey } from './content-stores';
import { TenantDatabase } from './tenant-database';

/** Kinds of files that run no script, whoever opens them. */
const passive = /^(application|audio|font|image|text|video)\/(?!x?html|xml|unknown)[^+]+$/i;

/** The local addresses of stored files, one for each, until the project is left. */
export class AssetUrls {
  private readonly urls = new Map<string, Promise<string | undefined>>();

  constructor(private readonly tenant: TenantDatabase) {}

  /** Nothing for a file that the device lacks. */
  async get(asset: ContentAsset, isImage: boolean): Promise<string | undefined> {
    const key = getAssetKey(asset);
    const use = `${isImage ? 'image' : 'file'} ${key}`;
    const known = this.urls.get(use) ?? this.create(key, isImage);
    this.urls.set(use, known);
    const url = await known.catch(() => undefined);
    // It may come with the next version.
    if (!url) this.urls.delete(use);
    return url;
  }

  release(): void {
    for (const url of this.urls.values()) void url.then((address) => address && URL.revokeObjectURL(address));
    this.urls.clear();
  }

  /** A local address belongs to the application: a document with a script could read the user's tokens. */
  private async create(key: string, isImage: boolean): Promise<string | undefined> {
    const file = await this.tenant.getAsset(key);
    if (!file || passive.test(file.type)) return file && URL.createObjectURL(file);
    // Pages show such a picture, but nobody can open it by itself.
    if (isImage && file.type.startsWith('image/')) return readAsDataUrl(file);
    return URL.createObjectURL(file.slice(0, file.size, 'application/octet-stream'));
  }
}

function readAsDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error!);
    reader.readAsDataURL(file);
  });
}

import { Service, inject } from '@angular/core';
import { PublishedContent } from '@sdk';

const defaultWidth = 2000;

/** Gives the images and videos of rendered markdown the addresses of their assets. */
@Service()
export class MarkdownAssetInterpolator {
  private readonly content = inject(PublishedContent);

  async interpolate(html: string, width?: number): Promise<string> {
    const template = document.createElement('template');
    template.innerHTML = html;
    await this.fill(template.content, width);
    return template.innerHTML;
  }

  /** Images have their room at once, and are asked for in the size that suits a container of the given width. */
  async fill(text: ParentNode, width = defaultWidth): Promise<void> {
    const assets = [...text.querySelectorAll<HTMLElement>('img[data-id], video[data-id]')];
    await Promise.all(
      assets.map(async (asset) => {
        const query = asset.matches('img') ? sizeImage(asset, width) : '';
        const url = await this.findUrl(asset.dataset['id']);
        // A picture from the device is there whole.
        if (url) asset.setAttribute('src', /^(data|blob):/.test(url) ? url : url + query);
      }),
    );
  }

  private async findUrl(id = ''): Promise<string | undefined> {
    try {
      return id ? await this.content.getAssetUrl(id) : undefined;
    } catch {
      return undefined;
    }
  }
}

function sizeImage(asset: HTMLElement, containerWidth: number): string {
  const image = asset.dataset;
  const width = toWidth(image['width'], containerWidth);
  const [a, b] = (image['aspectRatio'] ?? '').split('x').map(Number);
  const height = a && b ? (width / a) * b : 0;
  const query = new URLSearchParams({ w: String(width) });
  if (height) {
    query.set('h', String(height));
    // Keeps its place until it arrives.
    asset.setAttribute('width', String(width));
    asset.setAttribute('height', String(height));
  }
  if (image['crop']) query.set('crop', image['crop']);
  return `?${query}`;
}

function toWidth(wanted: string | undefined, containerWidth: number): number {
  const width = parseFloat(wanted ?? '');
  if (isNaN(width)) return containerWidth;
  return wanted?.includes('%') ? Math.round((containerWidth * width) / 100) : width;
}

import { Service, inject } from '@angular/core';
import { PublishedContent, judgeFailure } from '@sdk';
import { cutPicture } from './cut-picture';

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

  /**
   * Images have their room at once, and are asked for in the size that suits a container of the given width. Gives what
   * has kept one of them from coming: it comes when the text is filled again.
   */
  async fill(text: ParentNode, width = defaultWidth): Promise<unknown> {
    const assets = [...text.querySelectorAll<HTMLElement>(':is(img, video)[data-id]:not([src])')];
    const results = await Promise.allSettled(
      assets.map(async (asset) => {
        const query = asset instanceof HTMLImageElement ? sizeImage(asset, width) : '';
        const { id, crop } = asset.dataset;
        const url = id && (await this.content.getAssetUrl(id));
        if (!url) return;
        // A picture from the device is there whole.
        const isWhole = query && /^(data|blob):/.test(url);
        asset.setAttribute('src', isWhole ? await cutPicture(url, crop, width) : url + query);
      }),
    );
    const failures = results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));
    return failures.find((failure) => judgeFailure(failure) === 'out of reach');
  }
}

function sizeImage(image: HTMLImageElement, containerWidth: number): string {
  const { dataset, style } = image;
  const width = toWidth(dataset['width'], containerWidth);
  const [a, b] = (dataset['aspectRatio'] ?? '').split('x').map(Number);
  const height = a && b ? (width / a) * b : 0;
  const query = new URLSearchParams({ w: String(width) });
  // Keeps its place until it arrives, and shows the same when it comes whole.
  if (height || dataset['width']) image.setAttribute('width', String(width));
  if (height) {
    query.set('h', String(height));
    image.setAttribute('height', String(height));
    Object.assign(style, { aspectRatio: `${a} / ${b}`, objectFit: 'cover' });
  }
  const { crop } = dataset;
  if (crop) {
    query.set('crop', crop);
    style.objectPosition = crop;
  }
  return `?${query}`;
}

function toWidth(wanted: string | undefined, containerWidth: number): number {
  const width = parseFloat(wanted ?? '');
  if (isNaN(width)) return containerWidth;
  return wanted?.includes('%') ? Math.round((containerWidth * width) / 100) : width;
}

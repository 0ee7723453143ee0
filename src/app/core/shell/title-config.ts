import { Service, inject, signal } from '@angular/core';
import { Environment } from '../environment';

const productTitle = 'Korvane';

/** What the title says where a screen has none, and what stands in front of it. */
@Service()
export class TitleConfig {
  /** Tells apart the windows of different installations. */
  readonly prefix: string;

  private readonly current = signal(productTitle);

  constructor() {
    const { env } = inject(Environment);
    this.prefix = env === 'prod' ? '' : env.toUpperCase();
  }

  /** The name of the project, once it is known. */
  get appTitle(): string {
    return this.current();
  }
  set appTitle(title: string) {
    this.current.set(title);
  }

  reset(): void {
    this.appTitle = productTitle;
  }
}

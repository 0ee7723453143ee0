import { Service } from '@angular/core';

/** Work that began before a sign-in, a sign-out or a change of project must not write afterwards. */
@Service()
export class Epoch {
  private current = 0;

  /** From now on, what began earlier comes too late. */
  advance(): void {
    this.current++;
  }

  /** Call it when the work begins; the answer tells at any later moment whether it may still write. */
  begin(): () => boolean {
    const began = this.current;
    return () => began === this.current;
  }
}

import { Component } from '@angular/core';

/** A picture of the screen to come: a heading and what stands below it. */
@Component({
  selector: 'kh-content-skeleton',
  template: `
    <i class="heading"></i>
    <i class="block"></i>
    <i class="block"></i>
    <i class="block"></i>
  `,
  styleUrl: './content-skeleton.css',
  host: { 'aria-hidden': 'true' },
})
export class ContentSkeleton {}

/*
 * Shows tabs in their two forms: with the content written inside them, and with paths that lead to
 * child routes. The class is empty, as the template holds everything.
 */
import { Component } from '@angular/core';
import { Tab } from '@library/kit/tabs/tab';
import { Tabs } from '@library/kit/tabs/tabs';

/**
 * The tab with the empty path stands for the route without a further segment. The long last label
 * shows how the vertical list copes with such a text.
 */
@Component({
  selector: 'kv-tabs-exhibit',
  imports: [Tab, Tabs],
  template: `
    <section>
      <h2>Content</h2>
      <kn-tabs class="wide small">
        <kn-tab label="Plan"><p>The plan of the site</p></kn-tab>
        <kn-tab label="Photos" icon="camera"><p>Twelve photos</p></kn-tab>
        <kn-tab label="History"><p>Opened this morning</p></kn-tab>
      </kn-tabs>
    </section>
    <section>
      <h2>Child routes; a list on a phone</h2>
      <kn-tabs class="wide vertical" scrollable responsive>
        <kn-tab path="" label="Details" icon="info" />
        <kn-tab path="messages" label="Messages" back="/kit/tabs" />
        <kn-tab path="buttons" label="Buttons and everything else that can be pressed" />
      </kn-tabs>
    </section>
  `,
  styleUrl: './exhibit.css',
  styles: `
    .wide {
      width: 100%;
    }

    .vertical {
      height: 24rem;
    }
  `,
})
export class TabsExhibit {}

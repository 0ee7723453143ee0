import { Component } from '@angular/core';

@Component({ selector: 'kv-kit-page', template: `<h1>Kit</h1>` })
export class KitPage {}

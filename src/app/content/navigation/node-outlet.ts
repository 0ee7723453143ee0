import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** Holds what a node of the navigation opens. */
@Component({ selector: 'kh-node', imports: [RouterOutlet], template: `<router-outlet />` })
export class NodeOutlet {}

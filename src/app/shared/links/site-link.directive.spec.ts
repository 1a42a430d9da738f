/*
 * Renders two links with `SiteLinkDirective`, one with a path and one with a full address, and
 * checks where they lead and in which window. The cases differ in the `app` setting.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SETTINGS } from '../../platform/settings';
import { SiteLinkDirective } from './site-link.directive';

@Component({
  selector: 'app-host',
  imports: [SiteLinkDirective],
  template: `
    <a appSiteLink href="/terms">Terms</a>
    <a appSiteLink [href]="article" target="press">Press</a>
  `,
})
class HostComponent {
  readonly article = 'https://news.example/vidadi';
}

it.each([
  ['the browser', false, [null, 'press']],
  ['the phone app', true, ['_blank', '_blank']],
])('leads to the public site and to other sites in %s', async (_, app, targets) => {
  const settings = { app, publicSiteUrl: 'https://site.example' };
  TestBed.configureTestingModule({ providers: [{ provide: SETTINGS, useValue: settings }] });
  const fixture = TestBed.createComponent(HostComponent);
  await fixture.whenStable();
  const links: HTMLAnchorElement[] = Array.from(fixture.nativeElement.querySelectorAll('a'));
  // The path gets `publicSiteUrl` in front, while the full address stays unchanged.
  expect(links.map(({ href }) => href)).toEqual([
    'https://site.example/terms',
    'https://news.example/vidadi',
  ]);
  // Reads the attribute because a link without a target gives null here. The property would be an
  // empty string.
  expect(links.map((link) => link.getAttribute('target'))).toEqual(targets);
});

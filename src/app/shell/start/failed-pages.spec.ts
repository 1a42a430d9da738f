/*
 * Runs the real router with a good page, a page whose constructor throws and a page whose guard
 * throws. After each failure the former page must be visible, its address kept and one piece of
 * advice given.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, RouterOutlet } from '@angular/router';
import { followFailedPages } from './failed-pages';

@Component({ template: 'the former page' })
class FormerComponent {}

@Component({ template: '' })
class BrokenComponent {
  constructor() {
    throw new Error('A fault of the page');
  }
}

@Component({ selector: 'app-test-root', imports: [RouterOutlet], template: '<router-outlet />' })
class RootComponent {}

it('A visitor stays on the former page when the next one throws an error', async () => {
  const refuse = () => {
    throw new Error('A fault of the guard');
  };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'former', component: FormerComponent },
        { path: 'broken', component: BrokenComponent },
        { path: 'guarded', component: FormerComponent, canActivate: [refuse] },
      ]),
    ],
  });
  const advise = vi.fn();
  TestBed.runInInjectionContext(() => followFailedPages(advise));
  const root = TestBed.createComponent(RootComponent);
  const page = root.nativeElement as HTMLElement;
  await root.whenStable();
  const router = TestBed.inject(Router);
  // A page is brought back only if an earlier navigation has succeeded.
  await router.navigateByUrl('/former');

  for (const address of ['/broken', '/guarded']) {
    advise.mockClear();
    await expect(router.navigateByUrl(address)).rejects.toThrow('A fault of');
    // The former page returns through a second navigation, which may still be running when the
    // first one has been rejected.
    await vi.waitFor(() => expect(page.textContent).toBe('the former page'));
    expect(router.url).toBe('/former');
    // The count also shows that this second navigation gives no further advice.
    expect(advise).toHaveBeenCalledExactlyOnceWith('Please refresh the page.');
  }
});

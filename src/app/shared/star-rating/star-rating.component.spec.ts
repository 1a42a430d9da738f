/*
 * Tests the star rating inside a host that holds one display and one input. The first test counts
 * solid stars for given averages, the second checks the order of events on a click.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { faStar } from '@fortawesome/free-solid-svg-icons/faStar';
import { StarRatingComponent } from './star-rating.component';

@Component({
  selector: 'app-host',
  imports: [StarRatingComponent],
  template: `
    <app-star-rating [rating]="average()" />
    <app-star-rating inputElement [(rating)]="chosen" (click)="sent.push(chosen())" />
  `,
})
class HostComponent {
  readonly average = signal<number | undefined>(0);
  readonly chosen = signal(0);
  /**
   * Records what `chosen` holds when the click reaches the host's own listener, which shows
   * whether the two-way binding was updated before that.
   */
  readonly sent: number[] = [];
}

describe('StarRatingComponent', () => {
  // Halves round up: 2.5 reaches the threshold of the third star, while 4.49 stays below the 4.5
  // that the fifth needs. A missing rating counts as 0.
  it.each([
    [2.5, 3],
    [4.49, 4],
    [0.49, 0],
    [undefined, 0],
  ])('rounds %s to %i solid stars', async (average, solidStars) => {
    const fixture = TestBed.createComponent(HostComponent);
    fixture.componentInstance.average.set(average);
    await fixture.whenStable();
    const shown: Element = fixture.nativeElement.querySelector('app-star-rating');
    const stars = Array.from(shown.querySelectorAll('path'), (path) => path.getAttribute('d'));
    expect(stars).toHaveLength(5);
    // Element 4 of an icon definition is its path data, so comparing it with the drawn `d`
    // attribute tells solid stars from outlined ones.
    expect(stars.filter((star) => star === faStar.icon[4])).toHaveLength(solidStars);
  });

  it('sets the rating before its host receives the click', async () => {
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    fixture.nativeElement.querySelector('[aria-label="4 stars"]').click();
    expect(fixture.componentInstance.sent).toEqual([4]);
  });
});

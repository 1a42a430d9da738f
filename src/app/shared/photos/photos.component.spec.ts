/*
 * Tests PhotosComponent through its rendered page, with stubs for the services that load and
 * delete photos. `open` shows the saved photos of a job; the tests then press the delete button,
 * confirm the question and check what remains. The reply to the deletion is what differs between
 * the cases, including one that arrives after the component is destroyed.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of, Subject, throwError } from 'rxjs';
import { JobService } from '../../core/jobs/job.service';
import type { Photo } from '../../core/records/photo';
import { SnackBarService } from '../snack-bar/snack-bar.service';
import { PhotoService } from './photo.service';
import { PhotosComponent } from './photos.component';

const photo = (id: number, photoType: number): Photo => ({
  id,
  photoType,
  caption: `Photo ${id}`,
  userSubmitted: true,
  folder: '2026/0305',
  identifier: `${id}`,
  url: `${id}.jpeg`,
});

describe('PhotosComponent', () => {
  const removePhoto = vi.fn();
  beforeEach(() => removePhoto.mockReset());
  const settled = () => TestBed.inject(ApplicationRef).whenStable();

  /** Opens the photos of a job at the third one. It is the second on the page, since photos of a checklist are left out. */
  async function open() {
    // The photo of type 2 is left out by the component, so the ids 1, 3 and 4 remain, and photo 3
    // is at index 1.
    const fetchPhotos = () => Promise.resolve([photo(1, 0), photo(2, 2), photo(3, 1), photo(4, 1)]);
    TestBed.configureTestingModule({
      providers: [
        { provide: JobService, useValue: { removePhoto } },
        { provide: PhotoService, useValue: { fetchPhotos } },
      ],
    });
    const fixture = TestBed.createComponent(PhotosComponent);
    // Both inputs are set before the first change detection, since `ngOnInit` reads `job` and
    // starts to load the photos.
    fixture.componentRef.setInput('job', { id: 7, jobRequestId: 8 });
    fixture.componentRef.setInput('photoId', 3);
    await settled();
    const element = fixture.nativeElement as HTMLElement;
    return {
      element,
      close: () => fixture.destroy(),
      photos: () => fixture.componentInstance.photos().map(({ id }) => id),
      title: () => element.querySelector('h3')?.textContent,
    };
  }

  // Only the full success removes photo 3. The index then goes from 1 to 0, which shows photo 1.
  // In the other cases the list and the shown photo stay as they were.
  it.each([
    ['done', () => of({ responseCode: 100 }), [1, 4], 'Photo 1'],
    ['done in part', () => of({ responseCode: 101 }), [1, 3, 4], 'Photo 3'],
    ['refused', () => of({ responseCode: 202 }), [1, 3, 4], 'Photo 3'],
    ['not answered', () => throwError(() => 'No network'), [1, 3, 4], 'Photo 3'],
  ])('shows the remaining photos after a deletion that was %s', async (_, reply, left, shown) => {
    removePhoto.mockImplementation(reply);
    const { element, photos, title } = await open();
    expect(title()).toBe('Photo 3');

    element.querySelector<HTMLElement>('[aria-label="Delete photo"]')?.click();
    await settled();
    // The question opens in an overlay outside the component's element, so its button is looked up
    // in the whole document.
    document.querySelector<HTMLElement>('mat-dialog-container .accent')?.click();
    await vi.waitFor(() => expect(removePhoto).toHaveBeenLastCalledWith({ photoId: 3 }));
    await settled();
    expect(photos()).toEqual(left);
    expect(title()).toBe(shown);
    // The message is expected exactly when all three photos are still there.
    expect(element.textContent.includes('Error removing photo!')).toBe(left.length === 3);
  });

  it('reports on the page that a photo was not deleted if the customer has closed the photos', async () => {
    const show = vi.spyOn(SnackBarService.prototype, 'show');
    // The subject keeps the deletion unanswered until the component has been destroyed.
    const reply = new Subject();
    removePhoto.mockReturnValue(reply);
    const { element, close } = await open();
    element.querySelector<HTMLElement>('[aria-label="Delete photo"]')?.click();
    await settled();
    document.querySelector<HTMLElement>('mat-dialog-container .accent')?.click();
    await vi.waitFor(() => expect(removePhoto).toHaveBeenCalled());
    close();
    reply.error('No network');
    await vi.waitFor(() =>
      expect(show).toHaveBeenCalledWith('Error removing photo! Please try again later.', 10),
    );
  });
});

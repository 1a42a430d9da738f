import { Injectable, Pipe, PipeTransform } from '@angular/core';

/** Returns the address of a JPEG picture whose content is a Base64 text. */
export function dataPhotoSrc(base64: string | null | undefined): string {
  return base64 ? `data:image/jpeg;base64,${base64}` : '';
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'dataPhotoSrc' })
export class DataPhotoSrcPipe implements PipeTransform {
  readonly transform = dataPhotoSrc;
}

import { inject, Service, Type } from '@angular/core';
import { MatDialog, MatDialogConfig, MatDialogRef } from '@angular/material/dialog';
import { DIALOG_SIZE } from '../../core/constants/display';
import { ModalParts, VidadiModalComponent } from './vidadi-modal.component';

/** The dialog kit's own options. What the parts need is set on them once the dialog is open. */
export type VidadiModalConfig = Omit<MatDialogConfig, 'data'>;

/** A phone's whole window; elsewhere a dialog is as high as what it holds. */
const fullHeight: VidadiModalConfig = {
  height: DIALOG_SIZE.HEIGHT,
  maxHeight: '100dvh',
  panelClass: 'vidadi-modal-full',
};

/** Opens dialogs that are put together from a header, a content and a footer. */
@Service()
export class VidadiModalService {
  private readonly dialog = inject(MatDialog);
  private opened = 0;

  /**
   * The parts are there when this returns, as fields of the reference's component instance: set their inputs
   * and listen to their outputs. The footer's buttons close nothing by themselves.
   */
  open<Content, Header = null, Footer = null>(
    contentType: Type<Content>,
    headerType: Type<Header> | null = null,
    footerType: Type<Footer> | null = null,
    config: VidadiModalConfig = {},
  ): MatDialogRef<VidadiModalComponent<Content, Header, Footer>> {
    const contentId = `vidadi-modal-content-${++this.opened}`;
    const data: ModalParts<Content, Header, Footer> = { contentType, headerType, footerType, contentId };
    return this.dialog.open(VidadiModalComponent<Content, Header, Footer>, {
      width: DIALOG_SIZE.WIDTH.LARGE,
      maxWidth: DIALOG_SIZE.WIDTH.MAX,
      ...(matchMedia(DIALOG_SIZE.BREAK_POINT_MAX_WIDTH).matches && fullHeight),
      ...(!headerType && { ariaLabelledBy: contentId }),
      ...config,
      data,
    });
  }
}

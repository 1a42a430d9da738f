import {
  Binding,
  Component,
  ComponentRef,
  createComponent,
  EnvironmentInjector,
  inject,
  Injector,
  OnInit,
  signal,
  Type,
  viewChild,
  ViewContainerRef,
  ViewEncapsulation,
} from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogContent } from '@angular/material/dialog';

export interface ModalParts<Content, Header, Footer> {
  readonly contentType: Type<Content>;
  readonly headerType: Type<Header> | null;
  readonly footerType: Type<Footer> | null;
  /** The id of the content's element. A dialog without a header gets its name from this element. */
  readonly contentId: string;
  /** Inputs and outputs of the content that are bound from the start. */
  readonly contentBindings?: Binding[];
}

export interface ContentProperties {
  readonly cssClass?: string | readonly string[] | Readonly<Record<string, boolean>>;
}

/** A dialog with a header, a content and a footer. A part is null if the dialog was opened without it. */
@Component({
  selector: 'app-vidadi-modal',
  imports: [MatDialogContent],
  template: `
    <ng-container #header />
    <mat-dialog-content
      cdkFocusInitial
      tabindex="0"
      [class.first-focus]="hasFirstFocus()"
      (blur)="hasFirstFocus.set(false)"
    >
      <div [id]="contentId" [class]="contentProperties().cssClass"><ng-container #content /></div>
    </mat-dialog-content>
    <ng-container #footer />
  `,
  styleUrl: './vidadi-modal.component.scss',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'in-order' },
})
export class VidadiModalComponent<Content, Header = null, Footer = null> implements OnInit {
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly elementInjector = inject(Injector);
  private readonly parts = inject<ModalParts<Content, Header, Footer>>(MAT_DIALOG_DATA);

  private readonly headerPlace = viewChild.required('header', { read: ViewContainerRef });
  private readonly contentPlace = viewChild.required('content', { read: ViewContainerRef });
  private readonly footerPlace = viewChild.required('footer', { read: ViewContainerRef });

  // The parts are created at once, so that the caller can set their inputs before they first appear.
  private readonly headerRef = this.parts.headerType && this.create(this.parts.headerType);
  private readonly contentRef = this.create(this.parts.contentType, this.parts.contentBindings);
  private readonly footerRef = this.parts.footerType && this.create(this.parts.footerType);

  readonly header = (this.headerRef?.instance ?? null) as Header;
  readonly content = this.contentRef.instance;
  readonly footer = (this.footerRef?.instance ?? null) as Footer;

  /** True until the user moves the focus from where the dialog has put it. Until then no focus ring is shown. */
  protected readonly hasFirstFocus = signal(true);
  readonly contentProperties = signal<ContentProperties>({});
  protected readonly contentId = this.parts.contentId;

  ngOnInit(): void {
    if (this.headerRef) this.headerPlace().insert(this.headerRef.hostView);
    this.contentPlace().insert(this.contentRef.hostView);
    if (this.footerRef) this.footerPlace().insert(this.footerRef.hostView);
  }

  private create<Part>(type: Type<Part>, bindings?: Binding[]): ComponentRef<Part> {
    const { environmentInjector, elementInjector } = this;
    return createComponent(type, { environmentInjector, elementInjector, bindings });
  }
}

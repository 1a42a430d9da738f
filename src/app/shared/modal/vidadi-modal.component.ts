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
  /** The element id of the content: it names a dialog that has no header. */
  readonly contentId: string;
  /** Inputs and outputs of the content that are bound from the start. */
  readonly contentBindings?: Binding[];
}

export interface ContentProperties {
  readonly cssClass?: string | readonly string[] | Readonly<Record<string, boolean>>;
}

/** A dialog made of a header, a content and a footer. Parts that it was opened without are null. */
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

  // Created at once, so that the caller can set their inputs before they are first rendered.
  private readonly headerRef = this.parts.headerType && this.create(this.parts.headerType);
  private readonly contentRef = this.create(this.parts.contentType, this.parts.contentBindings);
  private readonly footerRef = this.parts.footerType && this.create(this.parts.footerType);

  readonly header = (this.headerRef?.instance ?? null) as Header;
  readonly content = this.contentRef.instance;
  readonly footer = (this.footerRef?.instance ?? null) as Footer;

  /** Whether the focus is still where the dialog has put it. No ring is shown there. */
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

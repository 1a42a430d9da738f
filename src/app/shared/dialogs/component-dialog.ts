import { inputBinding, InputSignalWithTransform, isSignal, OutputRef, Signal, Type } from '@angular/core';
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { firstValueFrom } from 'rxjs';
import { VidadiModalHeaderComponent } from '../modal/vidadi-modal-header.component';
import type { VidadiModalConfig, VidadiModalService } from '../modal/vidadi-modal.service';

type Accepted<Input> = Input extends InputSignalWithTransform<infer _, infer Value> ? Value : never;

/** The inputs of a component by name. Each has a fixed value, or a signal that it follows. */
export type InputsOf<Content> = {
  readonly [Name in keyof Content as [Accepted<Content[Name]>] extends [never] ? never : Name]?:
    Accepted<Content[Name]> | Signal<Accepted<Content[Name]>>;
};

type Emitted<Output> = Output extends OutputRef<infer Value> ? Value : never;

export interface ComponentDialogOptions<Content, Output> extends VidadiModalConfig {
  readonly title: string;
  readonly icon?: IconDefinition;
  readonly inputs?: InputsOf<Content>;
  /** The outputs that close the dialog. What one of them emits is the answer. */
  readonly closeOn?: (content: Content) => readonly Output[];
}

/**
 * Shows a component in a dialog with a title and a close button. Returns what the component emitted when it closed the
 * dialog, and nothing if the user closed the dialog or left the page.
 */
export async function openComponentDialog<Content, Output extends OutputRef<unknown> = never>(
  modal: VidadiModalService,
  contentType: Type<Content>,
  { title, icon, inputs = {}, closeOn, bindings = [], ...config }: ComponentDialogOptions<Content, Output>,
): Promise<Emitted<Output> | undefined> {
  const inputBindings = Object.entries(inputs).map(([name, value]) =>
    inputBinding(name, isSignal(value) ? value : () => value),
  );
  const dialog = modal.open(contentType, VidadiModalHeaderComponent, null, {
    ...config,
    bindings: [...inputBindings, ...bindings],
  });
  const { header, content } = dialog.componentInstance;
  header.title.set(title);
  header.icon.set(icon);
  closeOn?.(content).forEach((output) => output.subscribe((answer) => dialog.close(answer)));
  return firstValueFrom(dialog.afterClosed());
}

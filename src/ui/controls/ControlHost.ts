/** What the interface's refreshes ask of a control. */
export interface RegisteredControl {
  /** whether the player can see it now */
  _isShown(): boolean;
  /** re-reads the bound value and redraws */
  update(): void;
  /** goes back to the default */
  reset(): void;
}

/** The shell as the control kit uses it. */
export interface ControlHost {
  readonly _controls: Set<RegisteredControl>;
  readonly tabs: ReadonlyMap<string, { readonly id: string; readonly btn: HTMLElement }>;
  readonly activeTab: object | undefined;
  readonly _panelOpen: boolean;
  readonly _photo: boolean;
  readonly _menuAnchor: HTMLElement | undefined;
  _dragStart(): void;
  _dragEnd(): void;
  _openMenu(
    anchor: HTMLElement,
    labels: readonly string[],
    selected: number,
    pick: (index: number) => void,
  ): void;
  _closeMenu(refocus?: boolean): void;
  refresh(): unknown;
  selectTab(id: string): unknown;
  togglePanel(open?: boolean): boolean;
}

/** A folder or tab as its controls see it. */
export interface ControlParent {
  readonly ui: ControlHost;
  readonly body: HTMLElement;
  _isShown(): boolean;
}

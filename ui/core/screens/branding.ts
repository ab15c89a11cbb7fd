/** How shared documents present the workspace they come from. */
export interface BrandingInputs {
  readonly brandingName: string | null
  readonly brandingLogoDataUrl: string | null
  readonly hideQuorvaneBranding: boolean
}

import './DeveloperTools.css'

export function DeveloperToolsTitle({ as: Heading }: { readonly as: 'h1' | 'h2' }) {
  return (
    <hgroup>
      <p>Developer Tools</p>
      <Heading>JSON / SQL Formatter</Heading>
    </hgroup>
  )
}
